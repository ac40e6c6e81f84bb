using Engine.Sculpting;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Configuration;
using Game.Platform.Sound;

namespace Game.Match.Stickers;

/// <summary>All stickers, with their frames and backgrounds.</summary>
[Config("StickersConfigData")]
public sealed partial class StickersConfigObject : DataAsset
{
    [Dependency] private partial AssetDatabase Assets { get; }

    private static readonly Color TeamColor = new(0, 0.7372549f, 0.90588236f, 1);

    /// <summary>The stickers that players collect. More may be added at runtime.</summary>
    [Field] public Dictionary<string, StickerInfo> StickersByKeyWithSound { get; set; } = [];

    [Field] public Dictionary<string, LocalStickerInfo> LocalStickersByKeyWithSound { get; set; } = [];
    [Field] public Sprite? BackgroundImg { get; set; }
    [Field] public Sprite? BgBattlePassImg { get; set; }
    [Field] public Sprite? BtnBgSoloImage { get; set; }
    [Field] public Sprite? BtnBgTeamImage { get; set; }
    [Field] public Sprite? BtnBgSoloHighlight { get; set; }
    [Field] public Sprite? BtnBgTeamHighlight { get; set; }

    /// <summary>The placeholder for a picture that is not available yet.</summary>
    [Field] public Sprite? RandomSticker { get; set; }

    [Field] public Sprite? ChatButton { get; set; }

    /// <summary>The kinds of stickers that exist for every character, from type 0.</summary>
    [Field] public List<CharacterStickerInfo> CharacterStickers { get; set; } = [];

    /// <summary>The stickers that only teammates see.</summary>
    [Field] public HashSet<string> TeamStickers { get; set; } = [];

    /// <summary>Adds or replaces a sticker that was published later.</summary>
    public void InjectRemoteSticker(string stickerKey, StickerInfo stickerInfo) => StickersByKeyWithSound[stickerKey] = stickerInfo;

    public bool IsTeamSticker(string type) => TeamStickers.Contains(type);

    public Sprite? GetBackgroundSprite(bool hasBattlePass) => hasBattlePass ? BgBattlePassImg : BackgroundImg;

    public StickerViewData GetStickerData(string key, bool hasBattlePass)
    {
        if (!LocalStickersByKeyWithSound.ContainsKey(key) && !StickersByKeyWithSound.ContainsKey(key) && FindCharacterSticker(key) == null)
            return StickerViewData.Empty;

        var color = IsTeamSticker(key) && !hasBattlePass ? TeamColor : Color.White;
        return new StickerViewData(() => GetStickerSprite(key), GetBackgroundSprite(hasBattlePass), color, hasBattlePass, key);
    }

    /// <summary>The picture of a sticker. Stickers that every player has take precedence.</summary>
    public Sprite? GetStickerSprite(string key)
    {
        if (LocalStickersByKeyWithSound.TryGetValue(key, out var local))
            return local.Sprite;

        if (!StickersByKeyWithSound.TryGetValue(key, out var sticker))
            return DrawCharacter(key);

        var picture = sticker.IsInAssetCatalog ? sticker.Image : Assets.Load<Sprite>(sticker.ImageAssetPath);
        return picture.Exists() ? picture : RandomSticker;
    }

    /// <summary>The sound of a sticker. Collected stickers take precedence.</summary>
    public SoundType GetStickerSound(string key) =>
        StickersByKeyWithSound.TryGetValue(key, out var sticker) ? sticker.Sound
        : LocalStickersByKeyWithSound.TryGetValue(key, out var local) ? local.Sound
        : FindCharacterSticker(key)?.Sound ?? SoundType.None;

    private CharacterStickerInfo? FindCharacterSticker(string key) => CharacterStickerKey.Read(key) is { } read ? CharacterStickers.ElementAtOrDefault(read.Type) : null;

    private Sprite? DrawCharacter(string key)
    {
        var pose = FindCharacterSticker(key)?.Pose;
        var model = pose.Exists() ? CharacterStickerKey.Read(key)!.FindModel(Assets.Load<CharactersConfigObject>("CharactersConfigData")!) : null;
        return model.Exists() ? model.PictureOf(pose!, ModelView.Portrait) : null;
    }
}
