using Engine.Ui;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Items;
using Game.Match.Animals;
using Game.Metagame;
using Game.Screens.Characters;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Upgrades;

/// <summary>The new level of an animal or an item.</summary>
/// <param name="Level">The new level as players see it, counted from 1.</param>
/// <param name="Animal">The animal, or the one that owns the item.</param>
public sealed partial record LevelUp(int Level, string Animal, string Item = "")
{
    [Dependency] private static partial RewardPictures Pictures { get; }
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    public LevelUp(MetagameCharacter character) : this(character.LevelForUI, character.Id)
    {
    }

    public LevelUp(MetagameItem item) : this(item.Level, item.CharKey, item.Key)
    {
    }

    [Bind] public string Title => IsItem ? Localize(MetagameItem.LocKeyName(Item)) : Shown.Title;

    /// <summary>The item's effect at the new level; empty for an animal.</summary>
    [Bind] public string Description => IsItem ? ItemTexts.ItemDescription(Caches.Account.Config.ItemConfig, Item, Level, new MetagameCharacter(Caches.Account, Animal).Level) : "";

    /// <summary>The health that an animal gains with the level, in percent.</summary>
    [Bind] public int Health => IsItem ? 0 : (int)MathF.Round(CharacterObject.GrowthByLevel * 100);

    [Bind] public int PreviousLevel => Level - 1;
    [Bind] public CharacterObject? Character => IsItem ? null : Shown.Character;
    [Bind] public Sprite? Picture => IsItem ? Pictures.Find(Item) : null;

    private bool IsItem => Item.Length > 0;
    private ShownCharacter Shown => field ??= new(Animal);
}

/// <summary>Celebrates the new level of an animal or item, for some seconds or until the player taps.</summary>
[Screen]
public sealed partial class LevelUpCelebrationViewController : CelebrationController<LevelUpCelebrationView>, IAbout<LevelUp>
{
    [Bind] public LevelUp Model { get; private set; } = null!;

    protected override float Seconds => 3.4f;

    Type IAbout.ModelType => typeof(LevelUp);
    void IAbout.Take(object model) => Model = (LevelUp)model;

    [Sample] private static void Sample(PlayerAccount account) => CharacterSamples.Furnish(account);
    [Sample] private static LevelUp Sample() => new(5, "cat");
}

public sealed partial class LevelUpCelebrationView : CanvasView;
