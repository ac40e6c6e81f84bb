using Protos;

namespace Game.Account.Stickers;

/// <summary>The stickers, and the initial deck of every character.</summary>
public sealed class MetagameStickerConfig
{
    private ConfigSticker _config = new();

    /// <summary>All stickers except disabled ones.</summary>
    public IReadOnlyList<Sticker> Stickers { get; private set; } = [];

    public IReadOnlyList<string> DefaultStickerDeck => _config.DefaultStickerDeck;

    public void UpdateConfig(ConfigSticker? config, long now)
    {
        _config = config ?? new ConfigSticker();
        Stickers = [.. _config.Stickers.Where(sticker => sticker.IsDisabled < (ulong)now)];
    }

    public Sticker? GetStickerConfig(string stickerKey) => Stickers.FirstOrDefault(sticker => sticker.Key == stickerKey);

    public bool StickerExists(string stickerKey) => GetStickerConfig(stickerKey) != null;

    public bool StickerCanBeUsedByChar(string stickerKey, string charKey) => GetStickerConfig(stickerKey) is { } sticker && StickerCanBeUsedByChar(sticker, charKey);

    public IEnumerable<Sticker> GetStickersFromCharacter(string charKey) => Stickers.Where(sticker => StickerCanBeUsedByChar(sticker, charKey));

    public IEnumerable<Sticker> GetDefaultStickers() => Stickers.Where(static sticker => sticker.Category == StickerCategory.Default);

    /// <summary>True if the character may use the sticker. The keys of a character's own stickers begin with the character's key.</summary>
    public static bool StickerCanBeUsedByChar(Sticker sticker, string charKey) =>
        sticker.Category != StickerCategory.Character || sticker.Key.StartsWith(charKey, StringComparison.Ordinal);

    public static string GenerateCharacterStickerKey(string charKey, uint skinId, int stickerType) => $"{charKey}_skin{skinId}_type{stickerType}";
}
