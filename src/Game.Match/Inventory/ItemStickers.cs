namespace Game.Match.Inventory;

/// <summary>The stickers that activate some items. Each replaces one of the player's stickers while its item is ready.</summary>
[Reusable]
internal sealed partial class ItemStickers
{
    private readonly Dictionary<string, bool> _availability = [];
    private readonly Dictionary<string, string> _replaced = [];

    public void SetAvailable(string stickerType, bool available) => _availability[stickerType] = available;

    /// <summary>Adds the stickers of ready items to the player's stickers, and removes those of other items; true when anything changed.</summary>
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

    /// <remarks>A method of its own, because its lambda allocates, and the check in the caller runs in every frame.</remarks>
    private static int FindPlace(string[] stickers, string usualPlace) => Array.FindIndex(stickers, sticker => sticker.Contains(usualPlace, StringComparison.Ordinal));
}
