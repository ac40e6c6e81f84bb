using Engine.Sculpting;
using Engine.Ui;
using Game.Account.Characters;
using Game.Match.Animals;
using Game.Match.Stickers;
using Game.Metagame.Events;
using Protos;

namespace Game.Screens.Widgets;

/// <summary>The picture of everything of a kind that has none of its own.</summary>
public sealed partial class RewardCategoryPicture
{
    [Field] public RewardCategory Category { get; set; }

    /// <summary>For this type only, as "hard" among the currencies.</summary>
    [Field] public string Type { get; set; } = "";

    [Field] public Sprite? Picture { get; set; }
}

/// <summary>Knows how everything that a player can get looks.</summary>
public sealed partial class RewardPictures : DataAsset
{
    [Dependency] private partial AssetDatabase Assets { get; }

    [Field] private List<RewardCategoryPicture> _pictures = [];

    /// <summary>What lies behind a thing, by its rarity.</summary>
    [Field] private List<PanelLook> _rarityLooks = [];

    public Sprite? Find(Reward reward)
    {
        var own = reward.Category switch
        {
            RewardCategory.Character => FindCharacter(reward.Type, 0),
            RewardCategory.Skin => FindCharacter(reward.Type, reward.Amount),
            RewardCategory.Sticker => Assets.Load<StickersConfigObject>("StickersConfigData")!.GetStickerSprite(reward.Type),
            _ => FindNamed([reward.Key, reward.Type]),
        };
        return own.Exists() ? own : FindUsual(reward);
    }

    /// <summary>The picture of a chest, a currency, an item or a feature by its id, as it looks at this time of the year.</summary>
    /// <remarks>Ids may come from a server; they only ever choose among the pictures and models of the game.</remarks>
    public Sprite? Find(string id)
    {
        var dressed = id.Length > 0 ? MetagameAssetGroupManager.Instance.Find(id) : null;
        if (dressed.Exists() || id.Length == 0 || !Assets.Main.Contains(id))
            return dressed;

        var model = Assets.Load<Model>(id);
        return model.Exists() ? (Sprite?)model.FindPart(nameof(ModelView.Figure)) : Assets.Load<Sprite>(id);
    }

    public PanelLook FindLook(MetagameRarityType rarity) => _rarityLooks[Math.Clamp((int)rarity, 0, _rarityLooks.Count - 1)];

    private Sprite? FindCharacter(string key, uint skin)
    {
        var character = Assets.Load<CharactersConfigObject>("CharactersConfigData")?.CharactersData.Find(known => known.Key == key);
        if (!character.Exists())
            return null;

        var photo = Array.Find(character.Skins, known => known.Id == skin)?.CharPhoto;
        return photo.Exists() ? photo : character.CharIcon;
    }

    private Sprite? FindNamed(ReadOnlySpan<string> names)
    {
        foreach (var name in names)
        {
            var picture = Find(name);
            if (picture.Exists())
                return picture;
        }

        return null;
    }

    private Sprite? FindUsual(Reward reward) =>
        (_pictures.Find(known => known.Category == reward.Category && known.Type == reward.Type)
            ?? _pictures.Find(known => known.Category == reward.Category && known.Type.Length == 0))?.Picture;
}
