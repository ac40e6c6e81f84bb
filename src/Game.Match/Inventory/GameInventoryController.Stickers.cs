namespace Game.Match.Inventory;

/// <remarks>Some items are used by a sticker of their own, which takes the place of another as long as the item is ready.</remarks>
public partial class GameInventoryController
{
    private readonly Dictionary<string, bool> _specialStickerAvailability = [];
    private readonly Dictionary<string, string> _specialStickerReplacement = [];

    public void SetSpecialStickerAvailable(string stickerType, bool available) => _specialStickerAvailability[stickerType] = available;

    /// <summary>Puts the stickers of ready items among a player's stickers and takes those of others out. True when anything changed.</summary>
    public bool TryUpdateStickers(string[] currentStickers)
    {
        var hasChanged = UpdateSticker(currentStickers, "clown_nose", "type0");
        return UpdateSticker(currentStickers, "guard_badge", "type2") || hasChanged;
    }

    private bool UpdateSticker(string[] stickers, string item, string usualPlace)
    {
        if (!_specialStickerAvailability.TryGetValue(item, out var isAvailable))
            return false;

        var present = Array.IndexOf(stickers, item);
        if (!isAvailable)
        {
            if (present < 0 || !_specialStickerReplacement.TryGetValue(item, out var displaced))
                return false;

            stickers[present] = displaced;
            return true;
        }

        if (present >= 0)
            return false;

        var place = Array.FindIndex(stickers, sticker => sticker.Contains(usualPlace, StringComparison.Ordinal));
        if (place < 0)
            place = Array.FindLastIndex(stickers, sticker => !_specialStickerAvailability.ContainsKey(sticker));
        if (place < 0)
            return false;

        _specialStickerReplacement[item] = stickers[place];
        stickers[place] = item;
        return true;
    }
}
