// Reports the page's own requests to the program's script in the isolated world. What the page passes and
// gets stays as it is, and nothing here may throw into it.
(() => {
    'use strict';

    const {apply} = Reflect;
    const {then} = Promise.prototype;
    const {stringify} = JSON;
    const gonder = (yontem, adres, ek) => {
        const metin = stringify({
            method: String(yontem || 'GET').toUpperCase(),
            url: new URL(adres, document.baseURI).href,
            ...ek,
        });
        document.dispatchEvent(new CustomEvent('kovenar-yakala', {detail: metin}));
    };
    // What it changes at the portal may be changed long before its answer is here.
    const basladi = (yontem, adres) => gonder(yontem, adres, {basladi: true});
    const bildir = (yontem, adres, durum, tur) => gonder(yontem, adres, {status: durum, ctype: tur || ''});
    const sessizce = is => {
        try {
            return is();
        } catch {
            return undefined;
        }
    };

    window.fetch = new Proxy(window.fetch, {
        apply(hedef, bu, degerler) {
            const ne = sessizce(() => {
                const [kaynak, secenekler] = degerler;
                const istek = kaynak instanceof Request ? kaynak : null;
                return [secenekler?.method ?? istek?.method, istek ? istek.url : String(kaynak)];
            });
            sessizce(() => basladi(...ne));
            const sonuc = apply(hedef, bu, degerler);
            sessizce(() => apply(then, sonuc, [
                yanit => sessizce(() => bildir(...ne, yanit.status, yanit.headers.get('content-type'))),
                () => {},
            ]));
            return sonuc;
        },
    });

    const istekler = new WeakMap();
    const {open, send} = XMLHttpRequest.prototype;
    XMLHttpRequest.prototype.open = new Proxy(open, {
        apply(hedef, bu, degerler) {
            const sonuc = apply(hedef, bu, degerler);
            sessizce(() => istekler.set(bu, {yontem: degerler[0], adres: String(degerler[1])}));
            return sonuc;
        },
    });
    XMLHttpRequest.prototype.send = new Proxy(send, {
        apply(hedef, bu, degerler) {
            sessizce(() => {
                const istek = istekler.get(bu);
                basladi(istek.yontem, istek.adres);
                bu.addEventListener('loadend', () => sessizce(() => {
                    if (bu.status)
                        bildir(istek.yontem, istek.adres, bu.status, bu.getResponseHeader('content-type'));
                }), {once: true});
            });
            return apply(hedef, bu, degerler);
        },
    });
})();
