using Engine.Ui;
using Game.Account;
using Game.Metagame.Shop;
using Game.Platform.Clock;
using Game.Platform.Preferences;
using Game.Screens.Characters;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Promotion;

/// <summary>Promotes lower prices for upgrades of some animals.</summary>
[Promotion(30)]
public sealed partial class UpgradeManiaPromotion : IPromotion
{
    [Dependency] private partial MetagameScheduledDiscountCache Discounts { get; }
    [Dependency] private partial Screens Screens { get; }

    public bool IsOn => Discounts.IsUpgradeManiaAvailable;

    /// <summary>Whether the promotion runs, and the player has not seen its popup yet.</summary>
    public bool IsNews => IsOn && PlayerPreferences.ShownUpgradeMania != (long)Discounts.Promos.UpgradeManiaInstance.EndTime;

    [Bind] public DateTime Ends => DateTimeExtensions.FromEpoch((long)(Discounts.Promos.UpgradeManiaInstance?.EndTime ?? 0));

    public void Open() => Screens.Open<UpgradeManiaPopupViewController>(Discounts.Promos.UpgradeManiaInstance).Forget();
}

/// <summary>Lists the animals whose upgrades cost less, with the time that is left.</summary>
[Screen, HoldsOthers]
public sealed partial class UpgradeManiaPopupViewController : PopupController<UpgradeManiaPopupView, UpgradeManiaSpec>
{
    [Dependency] private partial Screens Screens { get; }

    [Bind] public IReadOnlyList<CheaperAnimal> Animals => field ??= [.. Model.CharDiscountsByLevel.Select(static animal => new CheaperAnimal(new ShownCharacter(animal.Key), animal.Value.Discounts.DefaultIfEmpty().Max()))];
    [Bind] public long EndsAt => (long)Model.EndTime;

    protected override void Present()
    {
        base.Present();
        PlayerPreferences.ShownUpgradeMania = EndsAt;
    }

    [Handler] private void Leave() => Close();

    [Handler]
    private void GoToAnimals()
    {
        Close();
        Screens.Open<SelectionMenuController>().Forget();
    }

    [Sample] private static void Sample(PlayerAccount account) => CharacterSamples.Furnish(account);

    [Sample]
    private static UpgradeManiaSpec Sample() => new()
    {
        EndTime = (ulong)PlayerPreferences.CurrentTime() + 90_000,
        CharDiscountsByLevel = { ["cat"] = Half(), ["gorilla"] = Half(), ["lion"] = Half(), ["frog"] = Half(), ["panda"] = Half() },
    };

    private static CharDiscountsSpec Half() => new() { Discounts = { 0.25f, 0.5f } };
}

/// <summary>An animal whose upgrades cost less.</summary>
/// <param name="Discount">The largest discount among its levels, from 0 to 1.</param>
public sealed partial record CheaperAnimal(ShownCharacter Animal, float Discount)
{
    private const int Percent = 100;

    [Bind] public Sprite? Photo => Animal.Photo;
    [Bind] public string Saving => $"-{(int)MathF.Round(Discount * Percent)}%";
}
