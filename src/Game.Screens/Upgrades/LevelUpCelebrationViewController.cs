using Engine.Ui;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Items;
using Game.Match.Animals;
using Game.Metagame;
using Game.Screens.Characters;
using Game.Screens.Loadouts;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Upgrades;

/// <summary>An animal, or an item, has come to a level.</summary>
/// <param name="Level">The new one, as players see it.</param>
/// <param name="Animal">The animal itself, or that whose item it is.</param>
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

    /// <summary>What an item does now.</summary>
    [Bind] public string Description => IsItem ? ItemTexts.ItemDescription(Caches.Account.Config.ItemConfig, Item, Level) : "";

    /// <summary>What a level adds to the health, in percent.</summary>
    [Bind] public int Health => IsItem ? 0 : (int)MathF.Round(CharacterObject.GrowthByLevel * 100);

    [Bind] public int PreviousLevel => Level - 1;
    [Bind] public CharacterObject? Character => IsItem ? null : Shown.Character;
    [Bind] public Sprite? Picture => IsItem ? Pictures.Find(Item) : null;

    private bool IsItem => Item.Length > 0;
    private ShownCharacter Shown => field ??= new(Animal);
}

/// <summary>Celebrates that an animal or an item has come to a new level, until it is over or the player taps.</summary>
[Screen, HoldsOthers]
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
