// Runs the program's requests with the page's cookies and origin. This world is the program's own: what
// the page does to its fetch, Promise or JSON does not reach it, and the page never sees the channel.
(() => {
    'use strict';

    const parcaBoyu = 768 * 1024; // bytes: 1 MiB in Base64
    const enBuyukYanit = 256 * 1024 * 1024;
    const enUzunAra = 10_000;

    let kopru = null;
    const yakalananlar = [];
    const gelenler = new Map();

    // btoa takes five times as long. The table holds two characters for every twelve bits.
    const alfabe = new TextEncoder().encode(
        'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/');
    const ikililer = new Uint16Array(4096).map((_, i) => alfabe[i >> 6] | (alfabe[i & 63] << 8));
    const cozucu = new TextDecoder();
    const base64 = baytlar => {
        const ciftler = new Uint16Array(Math.ceil(baytlar.length / 3) * 2);
        for (let i = 0, yer = 0; i < baytlar.length; i += 3) {
            const uclu = (baytlar[i] << 16) | (baytlar[i + 1] << 8) | baytlar[i + 2];
            ciftler[yer++] = ikililer[uclu >> 12];
            ciftler[yer++] = ikililer[uclu & 4095];
        }
        const fazla = (3 - (baytlar.length % 3)) % 3;
        return cozucu.decode(ciftler).slice(0, ciftler.length * 2 - fazla) + '='.repeat(fazla);
    };

    const dosya = alan => {
        const metin = atob(alan.base64);
        const baytlar = new Uint8Array(metin.length);
        for (let i = 0; i < metin.length; ++i)
            baytlar[i] = metin.charCodeAt(i);
        return new File([baytlar], alan.dosyaAdi, {type: alan.tur});
    };

    const govde = istek => {
        if (!istek.alanlar)
            return istek.metin;
        const form = new FormData();
        for (const alan of istek.alanlar)
            form.append(alan.ad, 'base64' in alan ? dosya(alan) : alan.deger);
        return form;
    };

    // The answer of every call is awaited, so that at most one piece is under way.
    const govdeyiGonder = async (no, yanit, canli) => {
        if (!yanit.body)
            return;
        const okuyucu = yanit.body.getReader();
        const parca = new Uint8Array(parcaBoyu);
        let dolu = 0;
        let toplam = 0;
        let sonParca = Date.now();
        const gonder = async () => {
            const metin = base64(parca.subarray(0, dolu));
            dolu = 0;
            await kopru.yanit(no, metin, false);
            sonParca = Date.now();
        };
        for (;;) {
            canli();
            const {done, value} = await okuyucu.read();
            if (done)
                break;
            toplam += value.length;
            if (toplam > enBuyukYanit)
                throw new RangeError('too large');
            for (let yer = 0; yer < value.length;) {
                const boy = Math.min(parcaBoyu - dolu, value.length - yer);
                parca.set(value.subarray(yer, yer + boy), dolu);
                dolu += boy;
                yer += boy;
                // The program, too, has to see that a slow line lives.
                if (dolu === parcaBoyu || Date.now() - sonParca > enUzunAra)
                    await gonder();
            }
        }
        if (dolu)
            gonder();
    };

    const yap = async (no, istek) => {
        const iptal = new AbortController();
        let sureDoldu = false;
        let sayac;
        // For a document the limit is on silence, not on the whole.
        const canli = () => {
            if (sayac && !istek.belge)
                return;
            clearTimeout(sayac);
            sayac = setTimeout(() => {
                sureDoldu = true;
                iptal.abort();
            }, istek.sinirMs);
        };
        let son;
        try {
            const secenekler = {
                method: istek.yontem,
                headers: istek.basliklar,
                credentials: istek.kimlik,
                cache: 'no-store',
                redirect: istek.yazma ? 'manual' : 'follow',
                referrerPolicy: 'unsafe-url',
                signal: iptal.signal,
            };
            if (istek.referer)
                secenekler.referrer = istek.referer;
            if (!/^(GET|HEAD)$/i.test(istek.yontem))
                secenekler.body = govde(istek);
            canli();
            const yanit = await fetch(istek.url, secenekler);
            await govdeyiGonder(no, yanit, canli);
            son = {durum: yanit.status, sonUrl: yanit.url, basliklar: Object.fromEntries(yanit.headers)};
        } catch (hata) {
            iptal.abort();
            son = sureDoldu ? {zamanAsimi: true} : {hata: `${hata.name}: ${hata.message}`};
        }
        clearTimeout(sayac);
        kopru.yanit(no, JSON.stringify(son), true);
    };

    const istekGeldi = (no, parca, son) => {
        const parcalar = gelenler.get(no) ?? [];
        parcalar.push(parca);
        if (!son) {
            gelenler.set(no, parcalar);
            return;
        }
        gelenler.delete(no);
        yap(no, JSON.parse(parcalar.join('')));
    };

    document.addEventListener('kovenar-yakala', olay => {
        if (typeof olay.detail !== 'string' || olay.detail.length > 8192)
            return;
        if (kopru)
            kopru.yakala(olay.detail);
        else if (yakalananlar.length < 1000)
            yakalananlar.push(olay.detail);
    });

    new QWebChannel(qt.webChannelTransport, kanal => {
        kopru = kanal.objects.kopru;
        kopru.istek.connect(istekGeldi);
        kopru.hazir(location.href);
        for (const metin of yakalananlar.splice(0))
            kopru.yakala(metin);
    });
})();
