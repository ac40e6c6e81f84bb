/*
 * Lets the player swap one sticker in an animal's deck for another from the list below it. A tap
 * runs Choose, which lifts the sticker in the view; EquipLifted copies the view's Lifted into
 * Coming and starts the swap state; ChoosePlace takes the key to be replaced, ends that state and
 * sends the swap to the server. Coming is non-null only between those last two steps, and
 * CancelSwap clears it when the player goes back or the popup closes. The view finds cells by
 * sticker key and drives the animations, while the controller checks the rules.
 */
using Engine.Ui;
using Game.Account;
using Game.Account.Routes;
using Game.Account.Stickers;
using Game.Metagame;
using Game.Metagame.Stickers;
using Game.Platform.Reporting;
using Game.Screens.Loadouts;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Stickers;

/// <summary>Edits the stickers that an animal takes into matches: the player chooses a new one, and then the one that it replaces.</summary>
[Screen]
public sealed partial class StickerDeckPopupController : PopupController<StickerDeckPopupView, string>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameStickerClient Client { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }

    private readonly Derived<IReadOnlyList<object>> _rows;

    public StickerDeckPopupController() => _rows = new(FindRows);

    /// <summary>
    /// Model is the animal's id, the string with which the popup was opened.
    /// </summary>
    [Bind] public IReadOnlyList<string> Deck => StickerDeck.Of(Caches, Model);

    /// <summary>The headings, each followed by its stickers.</summary>
    [Bind] public IReadOnlyList<object> Rows => _rows.Value;

    /// <summary>The sticker for which the player is choosing a place.</summary>
    [Bind] public partial ShownSticker? Coming { get; private set; }

    protected override void Dismiss()
    {
        CancelSwap();
        Analytics.StopInteraction();
        base.Dismiss();
    }

    protected override void OnBackPressed()
    {
        // During a swap, the first press only ends the swap; the next one reaches the base class.
        if (Coming != null)
            CancelSwap();
        else
            base.OnBackPressed();
    }

    [Handler]
    private void Choose(ShownSticker sticker)
    {
        if (!Caches.InventoryCache.HasCharacter(Model))
            return;

        Client.MarkStickerNotNew(sticker.Key);
        ViewInstance.Lift(sticker);
    }

    [Handler]
    private void EquipLifted()
    {
        Coming = ViewInstance.Lifted;
        ViewInstance.StartSwap();
    }

    [Handler]
    private void ChoosePlace(string old)
    {
        if (Coming is not { } sticker)
            return;

        // Cleared first, so a later CancelSwap finds nothing to undo. The local variable still
        // holds the sticker for the request.
        Coming = null;
        ViewInstance.EndSwap(old);
        Swap(old, sticker.Key).Forget();
    }

    [Handler]
    private void CancelSwap()
    {
        // Dismiss calls this even when no swap is running, and the view must then be left alone.
        if (Coming == null)
            return;

        Coming = null;
        ViewInstance.CancelSwap();
    }

    private async Task Swap(string old, string sticker)
    {
        // Checked against the local account, so a swap that breaks the rules ends here without a
        // request or an analytics event.
        if (!StickerRules.CanSwap(Caches.Account, Model, old, sticker))
            return;

        // The request is awaited only after the event is sent, so the event also covers swaps that
        // the server then refuses.
        var swap = Client.SwapStickers(Model, old, sticker);
        Analytics.Send(new StickersSwapped(Model, Analytics.InteractionId, old, sticker));
        try
        {
            await swap;
        }
        catch (RequestException refusal)
        {
            // The next login brings the correct stickers.
            Log.Warning($"{Model} does not take {sticker} along: {refusal.Message}");
        }
    }

    private IReadOnlyList<object> FindRows()
    {
        var (cache, deck) = (Caches.StickerCache, Deck.ToHashSet());
        var all = Caches.Account.Config.StickerConfig.GetStickersFromCharacter(Model).Select(sticker => new ShownSticker(sticker.Key, cache.HasSticker(sticker.Key), StickerRules.Find(Caches.Account, sticker.Key)?.IsNew == true)).ToArray();
        // The first heading counts owned stickers including those in the deck, but its rows leave
        // the deck out. With 10 stickers, 6 owned and 4 of these in the deck, the heading gets 6
        // and 10 and has 2 cells below it.
        return
        [
            .. ItemHeading.Above(Localize("emotes_owned", all.Count(static sticker => sticker.IsOwned), all.Length), all.Where(sticker => sticker.IsOwned && !deck.Contains(sticker.Key))),
            .. ItemHeading.Above(Localize("items_not_found"), all.Where(static sticker => !sticker.IsOwned)),
        ];
    }

    [Sample] private static void Sample(PlayerAccount account) => StickerSamples.Furnish(account);
    [Sample] private static string Sample() => "cat";

    [AnalyticsEvent("SwapStickers")]
    private sealed record StickersSwapped(string CharacterId, [property: AnalyticsKey("EmoteInteractionId")] string InteractionId, string FromSticker, string ToSticker);
}

/// <summary>A sticker in the list, which may be locked.</summary>
public sealed record ShownSticker(string Key, bool IsOwned, bool IsNew)
{
    [Bind] public float Opacity => IsOwned ? 1 : 0.45f;
}

/// <summary>The popup with the animal's stickers above the list of all. Stickers fly between the two.</summary>
public sealed partial class StickerDeckPopupView : PopupView
{
    [Part] private List _stickers = null!;
    [Part] private StickerDeckView _deck = null!;
    [Part] private SelectedItemCell _details = null!;
    [Part] private LoadoutSelectionView _selection = null!;

    /// <summary>The sticker whose details show.</summary>
    public ShownSticker? Lifted { get; private set; }

    public void Lift(ShownSticker sticker)
    {
        Lifted = sticker;
        var cell = Find(_stickers, sticker.Key);
        if (!cell.Exists())
            return;

        (_details.ShowsEquip, _details.Reason) = (sticker.IsOwned, sticker.IsOwned ? "" : Localize("not_found"));
        _details.SetCell(cell.SceneObject);
    }

    public void StartSwap()
    {
        // Relies on an earlier Lift, because the key of the lifted sticker picks the cell that
        // starts the swap.
        _details.Clear();
        var cell = Find(_stickers, Lifted!.Key);
        if (!cell.Exists())
            return;

        _selection.StartSwapItemsState(cell);
        _deck.SetShakeAnimations(true);
    }

    public void EndSwap(string old)
    {
        _deck.SetShakeAnimations(false);
        // Looks in the deck, not in the list. If no cell there shows the old key, the selection is
        // cancelled, so the swap state ends either way.
        if (Find(_deck, old) is var place && place.Exists())
            _selection.SwapItems(place);
        else
            _selection.CancelSwapItems();
    }

    public void CancelSwap()
    {
        _deck.SetShakeAnimations(false);
        _selection.CancelSwapItems();
    }

    /// <summary>
    /// The list and the deck use the same cell type, so the component passed in decides which of
    /// them is searched. Null means that no cell shows the key.
    /// </summary>
    private static MetagameStickerView? Find(Component around, string key) => Array.Find(around.GetComponentsInChildren<MetagameStickerView>(), cell => cell.Sticker == key);
}
