using Engine.Ui;
using Game.Account;
using Game.Account.Characters;
using Game.Account.Items;
using Game.Match.Animals;
using Game.Platform.Texts;
using Game.Screens.Characters;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Upgrades;

/// <summary>An animal, or an item, has come to a level.</summary>
/// <param name="Level">The new one, as players see it.</param>
/// <param name="Animal">The animal itself, or that whose item it is.</param>
public sealed partial record LevelUp(int Level, string Title, string Animal, string Item = "")
{
    [Dependency] private static partial RewardPictures Pictures { get; }

    /// <summary>What a level adds to the health, in percent.</summary>
    [Bind] public int Health => Item.Length == 0 ? (int)MathF.Round(CharacterObject.GrowthByLevel * 100) : 0;

    [Bind] public int PreviousLevel => Level - 1;
    [Bind] public CharacterObject? Character => Item.Length == 0 ? Shown.Character : null;
    [Bind] public Sprite? Picture => Item.Length == 0 ? null : Pictures.Find(Item);

    private ShownCharacter Shown => field ??= new(Animal);

    public static LevelUp Of(MetagameCharacter character) => new(character.LevelForUI, new ShownCharacter(character.Id).Title, character.Id);

    public static LevelUp Of(MetagameItem item) => new(item.Level, LocalizationManager.GetLocalizedString(MetagameItem.LocKeyName(item.Key)), item.CharKey, item.Key);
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
    [Sample] private static LevelUp Sample() => new(5, new ShownCharacter("cat").Title, "cat");
}

/// <summary>What fills the screen for some seconds.</summary>
public abstract partial class CelebrationController<TView> : ViewControllerImplementation<TView> where TView : CanvasView
{
    /// <summary>How long it takes if nobody taps.</summary>
    protected abstract float Seconds { get; }

    protected override void AfterEnter()
    {
        base.AfterEnter();
        End().Forget();
    }

    protected override void OnBackPressed() => Skip();

    [Handler] private void Skip() => Close();

    private async Task End()
    {
        await GameTask.Delay(Seconds);
        if (ViewInstance.Exists())
            Close();
    }
}

public sealed partial class LevelUpCelebrationView : CanvasView;
