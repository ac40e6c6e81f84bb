using Engine.Ui;
using Game.Account;
using Game.Metagame;
using Game.Screens.Loadouts;
using Game.Screens.Navigation;
using Game.Screens.Stickers;
using Game.Screens.Widgets;

namespace Game.Screens.Clans.Chat;

/// <summary>Lets the player choose a sticker for the chat. Recently used ones come first.</summary>
[Screen]
public sealed partial class ChatStickerPopupViewController : PopupController<ChatStickerPopupView, StickersViewModel>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    /// <summary>The sticker to send.</summary>
    public StickerViewModel? Chosen { get; private set; }

    /// <summary>Headings, each followed by its stickers.</summary>
    [Bind]
    public IReadOnlyList<object> Rows =>
    [
        .. ItemHeading.Above(Localize("sticker_popup_header_recent"), Model.RecentStickers),
        .. ItemHeading.Above(Localize("sticker_popup_header_all"), Model.RegularStickers),
    ];

    /// <summary>Whether each sticker has a crown, as it does for subscribers.</summary>
    [Bind] public bool IsSubscriber => Caches.SubscriptionCache.IsSubscriber;

    [Handler]
    private void Choose(StickerViewModel sticker)
    {
        if (!sticker.IsUnlocked)
        {
            Wireframe.ShowMessage("chat_sticker_locked_error", ToastMessageType.ForbiddenAction);
            return;
        }

        Chosen = sticker;
        Close();
    }

    [Sample] private static void Sample(PlayerAccount account) => StickerSamples.Furnish(account);

    [Sample]
    private static StickersViewModel Sample()
    {
        var stickers = new StickersViewModel(Runtime.Current.Get<MetagameCacheCollection>(), ["cat", "fox"]);
        foreach (var key in (string[])["default_type2", "cat_skin0_type0", "default_type0"])
            stickers.AddRecent(key);

        stickers.UpdateModels();
        return stickers;
    }
}
