using Protos;

namespace Game.Account.Stickers;

/// <summary>The stickers of the game, and those with which every character begins.</summary>
public sealed class MetagameStickerConfig
{
    private ConfigSticker _config = new();

    /// <summary>Those that are not withheld.</summary>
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

    /// <summary>A character's own stickers are called after it.</summary>
    public static bool StickerCanBeUsedByChar(Sticker sticker, string charKey) =>
        sticker.Category != StickerCategory.Character || sticker.Key.StartsWith(charKey, StringComparison.Ordinal);

    public static string GenerateCharacterStickerKey(string charKey, uint skinId, int stickerType) => $"{charKey}_skin{skinId}_type{stickerType}";
}
