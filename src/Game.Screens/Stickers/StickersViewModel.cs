using Engine.Ui;
using Game.Account.Stickers;
using Game.Match.Stickers;
using Game.Metagame;
using Game.Platform.Preferences;
using Protos;

namespace Game.Screens.Stickers;

/// <summary>A sticker in a chat's list, which may be locked.</summary>
public sealed partial record StickerViewModel(string Key, bool IsUnlocked)
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    /// <summary>The sticker's picture. A sticker that this version does not know gets the picture of the random one.</summary>
    public Sprite? Sprite => Pictures.GetStickerSprite(Key) is var picture && picture.Exists() ? picture : Pictures.RandomSticker;

    public float Opacity => IsUnlocked ? 1 : 0.3f;

    private static StickersConfigObject Pictures => Assets.Load<StickersConfigObject>("StickersConfigData")!;
}

/// <summary>The stickers that a player can send in a chat: those used last, and all others.</summary>
public sealed partial class StickersViewModel
{
    public const int CellsPerRow = 6;
    public const string RandomStickerKey = "sticker_random";

    private readonly IReadOnlyList<StickerViewModel> _all;
    private readonly RecentStickersList _recent = RecentStickersList.Parse(PlayerPreferences.RecentUsedStickers, CellsPerRow);

    /// <param name="charsAvailable">The animals whose own stickers the list contains.</param>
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

    /// <summary>Updates both lists after stickers were sent. They do not change while the player is looking at them.</summary>
    public void UpdateModels()
    {
        RecentStickers = [.. _recent.Select(GetStickerByKey).Distinct()];
        RegularStickers = [.. _all.Except(RecentStickers)];
    }

    public StickerViewModel GetStickerByKey(string key) => _all.FirstOrDefault(sticker => sticker.Key == key) ?? new StickerViewModel(key, IsUnlocked: true);

    /// <summary>Adds a sent sticker to those used last.</summary>
    public void AddRecent(string key)
    {
        _recent.Add(key);
        PlayerPreferences.RecentUsedStickers = _recent.ToString();
    }

    private static bool IsAvailable(IReadOnlyCollection<string> charsAvailable, Sticker sticker) =>
        sticker.Category != StickerCategory.Character || charsAvailable.Any(charId => MetagameStickerConfig.StickerCanBeUsedByChar(sticker, charId));
}

/// <summary>The stickers used last, the latest first.</summary>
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
