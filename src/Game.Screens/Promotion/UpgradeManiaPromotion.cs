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

    public bool IsOn => Discounts.IsUpgradeManiaOfUse;

    /// <summary>Whether the promotion runs, and the player has not seen its popup yet.</summary>
    public bool IsNews => IsOn && PlayerPreferences.ShownUpgradeMania != (long)Discounts.Promos.UpgradeManiaInstance.EndTime;

    [Bind] public DateTime Ends => DateTimeExtensions.FromEpoch((long)(Discounts.Promos.UpgradeManiaInstance?.EndTime ?? 0));

    public void Open() => Screens.Open<UpgradeManiaPopupViewController>(Discounts.Promos.UpgradeManiaInstance).Forget();
}

/// <summary>Lists the animals whose upgrades cost less, with the time that is left.</summary>
[Screen, HoldsOthers]
public sealed partial class UpgradeManiaPopupViewController : PopupController<UpgradeManiaPopupView, UpgradeManiaSpec>
{
    [Dependency] private partial MetagameScheduledDiscountCache Discounts { get; }
    [Dependency] private partial Screens Screens { get; }

    /// <summary>The animals whose next upgrade costs less. Those with all upgrades are left out.</summary>
    [Bind]
    public IReadOnlyList<CheaperAnimal> Animals => field ??=
    [
        .. from charId in Model.CharDiscountsByLevel.Keys
           let discount = Discounts.GetNextUpgradeManiaDiscount(charId)
           where discount > 0
           select new CheaperAnimal(new ShownCharacter(charId), discount),
    ];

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

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        CharacterSamples.Furnish(account);
        account.AbTests.Data.Groups["upgrade_mania"] = "true";
        account.Get<LiveopsPromos>().Replace(new LiveopsPromos
        {
            UpgradeManiaInstance = new UpgradeManiaSpec
            {
                EndTime = (ulong)PlayerPreferences.CurrentTime() + 90_000,
                CharDiscountsByLevel = { ["cat"] = Lower(0.1f), ["gorilla"] = Lower(0.5f), ["lion"] = Lower(0.25f), ["frog"] = Lower(0), ["panda"] = Lower(0.5f) },
            },
        });
    }

    [Sample] private static UpgradeManiaSpec Sample() => Runtime.Current.Get<MetagameScheduledDiscountCache>().Promos.UpgradeManiaInstance;

    private static CharDiscountsSpec Lower(float share) => new() { Discounts = { Enumerable.Repeat(share, 20) } };
}

/// <summary>An animal whose upgrades cost less.</summary>
/// <param name="Discount">The discount on its next upgrade, from 0 to 1.</param>
public sealed partial record CheaperAnimal(ShownCharacter Animal, float Discount)
{
    private const int Percent = 100;

    [Bind] public Sprite? Photo => Animal.Photo;
    [Bind] public string Saving => $"-{(int)MathF.Round(Discount * Percent)}%";
}
