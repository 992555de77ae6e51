#pragma once

#include <map>
#include <memory>
#include <typeindex>
#include <utility>

namespace kovenar::arayuz {

// The models that pages keep while the user goes from page to page, each made when it is first asked for.
// All of them go when another person signs in. What she has ordered, and needs no page to end, runs in the
// GorevKapsami among them.
class SayfaModelleri
{
public:
    template <class M, class... A>
    M& al(A&&... ilkDegerler)
    {
        auto& yer = modeller_[typeid(M)];
        if (!yer)
            yer = std::make_shared<M>(std::forward<A>(ilkDegerler)...);
        return *static_cast<M*>(yer.get());
    }
    // Hands the models over to whoever destroys them.
    auto birak() { return std::exchange(modeller_, {}); }

private:
    std::map<std::type_index, std::shared_ptr<void>> modeller_;
};

} // namespace kovenar::arayuz
