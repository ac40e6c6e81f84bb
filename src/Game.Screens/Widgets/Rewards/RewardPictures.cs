using Engine.Ui;
using Game.Account.Characters;
using Game.Match.Animals;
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
            _ => FindNamed([reward.Key, reward.Type]),
        };
        return own.Exists() ? own : FindUsual(reward);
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

    /// <summary>Names may come from a server; they only ever choose among the pictures of the game.</summary>
    private Sprite? FindNamed(ReadOnlySpan<string> names)
    {
        foreach (var name in names)
        {
            if (name.Length > 0 && Assets.Main.Contains(name) && Assets.Load<Sprite>(name) is { } picture)
                return picture;
        }

        return null;
    }

    private Sprite? FindUsual(Reward reward) =>
        (_pictures.Find(known => known.Category == reward.Category && known.Type == reward.Type)
            ?? _pictures.Find(known => known.Category == reward.Category && known.Type.Length == 0))?.Picture;
}
