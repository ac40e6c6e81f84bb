namespace Game.Match.Inventory;

/// <summary>The stickers by which some items are used; each takes the place of another as long as its item is ready.</summary>
[Reusable]
internal sealed partial class ItemStickers
{
    private readonly Dictionary<string, bool> _availability = [];
    private readonly Dictionary<string, string> _replaced = [];

    public void SetAvailable(string stickerType, bool available) => _availability[stickerType] = available;

    /// <summary>Puts the stickers of ready items among a player's stickers and takes those of others out. True when anything changed.</summary>
    public bool TryUpdate(string[] currentStickers)
    {
        var hasChanged = Update(currentStickers, "clown_nose", "type0");
        return Update(currentStickers, "guard_badge", "type2") || hasChanged;
    }

    private bool Update(string[] stickers, string item, string usualPlace)
    {
        if (!_availability.TryGetValue(item, out var isAvailable))
            return false;

        var present = Array.IndexOf(stickers, item);
        if (!isAvailable)
        {
            if (present < 0 || !_replaced.TryGetValue(item, out var displaced))
                return false;

            stickers[present] = displaced;
            return true;
        }

        if (present >= 0)
            return false;

        var place = FindPlace(stickers, usualPlace);
        if (place < 0)
            place = Array.FindLastIndex(stickers, sticker => !_availability.ContainsKey(sticker));
        if (place < 0)
            return false;

        _replaced[item] = stickers[place];
        stickers[place] = item;
        return true;
    }

    /// <remarks>Apart, because the question before it comes in every frame and must not allocate.</remarks>
    private static int FindPlace(string[] stickers, string usualPlace) => Array.FindIndex(stickers, sticker => sticker.Contains(usualPlace, StringComparison.Ordinal));
}
