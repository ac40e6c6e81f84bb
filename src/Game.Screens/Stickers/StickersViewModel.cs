using Engine.Ui;
using Game.Account.Stickers;
using Game.Match.Stickers;
using Game.Metagame;
using Game.Platform.Preferences;
using Protos;

namespace Game.Screens.Stickers;

/// <summary>A sticker that can be sent in a chat once the player has it.</summary>
public sealed partial record StickerViewModel(string Key, bool IsUnlocked)
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    /// <summary>Drawn for who looks at it: an animal's own sticker wants the whole animal. One that this program does not know looks like any sticker.</summary>
    public Sprite? Sprite => Pictures.GetStickerSprite(Key) is var picture && picture.Exists() ? picture : Pictures.RandomSticker;

    public float Opacity => IsUnlocked ? 1 : 0.3f;

    private static StickersConfigObject Pictures => Assets.Load<StickersConfigObject>("StickersConfigData")!;
}

/// <summary>The stickers that a player can choose from in a chat: those that he used last, and all others.</summary>
public sealed partial class StickersViewModel
{
    public const int CellsPerRow = 6;
    public const string RandomStickerKey = "sticker_random";

    private readonly IReadOnlyList<StickerViewModel> _all;
    private readonly RecentStickersList _recent = RecentStickersList.Parse(PlayerPreferences.RecentUsedStickers, CellsPerRow);

    /// <param name="charsAvailable">The animals whose own stickers are shown.</param>
    public StickersViewModel(MetagameCacheCollection caches, IReadOnlyCollection<string> charsAvailable)
    {
        _all =
        [
            .. caches.Account.Config.StickerConfig.Stickers.Where(sticker => IsAvailable(charsAvailable, sticker))
                .Select(sticker => new StickerViewModel(sticker.Key, caches.StickerCache.HasSticker(sticker.Key)))
                .OrderByDescending(static sticker => sticker.IsUnlocked).ThenBy(static sticker => sticker.Key, StringComparer.Ordinal),
        ];
        UpdateModels();
    }

    [Bind] public partial IReadOnlyList<StickerViewModel> RecentStickers { get; private set; } = [];
    [Bind] public partial IReadOnlyList<StickerViewModel> RegularStickers { get; private set; } = [];

    /// <summary>Brings both parts in line with what was sent. While a player looks at them, they stay as they are.</summary>
    public void UpdateModels()
    {
        RecentStickers = [.. _recent.Select(GetStickerByKey).Distinct()];
        RegularStickers = [.. _all.Except(RecentStickers)];
    }

    public StickerViewModel GetStickerByKey(string key) => _all.FirstOrDefault(sticker => sticker.Key == key) ?? new StickerViewModel(key, IsUnlocked: true);

    /// <summary>Remembers a sticker that was sent.</summary>
    public void AddRecent(string key)
    {
        _recent.Add(key);
        PlayerPreferences.RecentUsedStickers = _recent.ToString();
    }

    private static bool IsAvailable(IReadOnlyCollection<string> charsAvailable, Sticker sticker) =>
        sticker.Category != StickerCategory.Character || charsAvailable.Any(charId => MetagameStickerConfig.StickerCanBeUsedByChar(sticker, charId));
}

/// <summary>The stickers that were used last, the latest first.</summary>
public sealed class RecentStickersList(int capacity) : IEnumerable<string>
{
    private readonly List<string> _keys = [];

    public static RecentStickersList Parse(string text, int capacity)
    {
        var list = new RecentStickersList(capacity);
        list._keys.AddRange(text.Split(',', StringSplitOptions.RemoveEmptyEntries));
        return list;
    }

    public void Add(string key)
    {
        if (!_keys.Remove(key) && _keys.Count >= capacity)
            _keys.RemoveRange(capacity - 1, _keys.Count - capacity + 1);

        _keys.Insert(0, key);
    }

    public IEnumerator<string> GetEnumerator() => _keys.GetEnumerator();
    System.Collections.IEnumerator System.Collections.IEnumerable.GetEnumerator() => GetEnumerator();

    public override string ToString() => string.Join(',', _keys);
}
