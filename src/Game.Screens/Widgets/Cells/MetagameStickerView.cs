using Engine.Ui;
using Game.Match.Stickers;
using Game.Metagame;

namespace Game.Screens.Widgets;

/// <summary>A sticker in its bubble: <c>&lt;MetagameStickerView sticker="{this}"/&gt;</c>. Without a sticker it shows an empty slot.</summary>
public sealed partial class MetagameStickerView : CellView
{
    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private static partial MetagameCacheCollection? Caches { get; }

    [Bind] public partial string Sticker { get; set; } = "";
    [Bind] public partial bool IsNew { get; set; }

    [Bind] public Sprite? Picture => Data.SpriteSticker?.Invoke();
    [Bind] public Sprite? Bubble => Data.SpriteBackground;
    [Bind] public Color BubbleColor => Data.ColorBackground;
    [Bind] public bool IsEmpty => !Picture.Exists();

    private StickerViewData Data => Assets.Load<StickersConfigObject>("StickersConfigData")!.GetStickerData(Sticker, Caches?.SubscriptionCache.IsSubscriber ?? false);
}

/// <summary>
/// The stickers that an animal takes into matches:
/// <c>&lt;StickerDeckView stickers="{Deck}" onSticker="Swap"/&gt;</c>. It is hidden if there are none.
/// </summary>
public sealed partial class StickerDeckView : UiBehaviour
{
    [Part] private RectTransform _stickers = null!;

    [Bind] public partial IReadOnlyList<string> Stickers { get; set; } = [];

    /// <summary>Raised with the key of the sticker that the player taps.</summary>
    [Field] public ObjectEvent<string> OnSticker { get; private set; } = new();

    [Bind] public bool HasStickers => Stickers.Count > 0;

    /// <summary>Lets the stickers tremble while one of them can be replaced.</summary>
    public void SetShakeAnimations(bool shake)
    {
        foreach (var sticker in _stickers.GetComponentsInChildren<MetagameStickerView>())
            sticker.SetShakeAnimation(shake);
    }

    [Handler] private void Tap(string sticker) => OnSticker.Invoke(sticker);
}
