using System.Globalization;
using Game.Account.Rewards;
using Game.Account.TowerOfFortune;
using Game.Match.Animals;
using Game.Metagame.TowerOfFortune;
using Game.Platform.Clock;
using Game.Platform.Texts;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.TowerOfFortune;

/// <summary>The offer at the tower's entrance: the main reward at the top, and the present price of a climb.</summary>
public sealed partial class ToFEntry
{
    [Dependency] private partial TowerOfFortuneCache Cache { get; }
    [Dependency] private partial TowerOfFortuneProvider Provider { get; }
    [Dependency] private partial RewardPictures Pictures { get; }
    [Dependency] private partial SafeClock Clock { get; }

    [Bind] public Reward? Prize => Cache.GrandPrize;

    /// <summary>The main reward as a living animal; null for other rewards.</summary>
    [Bind] public CharacterObject? Animal => Prize is { IsSpecificCharacter: true } or { IsSpecificSkin: true } ? Pictures.FindCharacter(Prize!.Type) : null;

    [Bind] public int Skin => Prize is { IsSkin: true } ? (int)Prize.Amount : 0;
    [Bind] public bool IsThing => Prize != null && !Animal.Exists();
    [Bind] public string PrizeName => Prize == null ? "" : RewardView.GetTitle(Prize, Pictures.Characters);

    [Bind] public PrimaryButtonType ButtonType => ButtonOf(Provider.EntryCost);

    [Bind] public string ButtonText => IsFree ? Localize("free", TextProcessingMode.AllUpperCase) : Provider.EntryCost!.Amount.ToString("N0", CultureInfo.InvariantCulture);

    /// <summary>Says that the climb is free now, or when it will be.</summary>
    [Bind] public string FreeText => IsFree ? Localize("play_for_free_now") : Localize("play_for_free_in", TimeTexts.PrettyStringFromSeconds(Math.Max(0, Cache.NextEntryIntervalResetTime - Clock.Now())));

    [Bind] public long EndsAt => Cache.Tower?.EndDate.Seconds ?? 0;
    [Bind] public string Rules => Localize("tower_rules", Cache.Tower?.NumberOfFloors ?? 0);

    /// <summary>The look of a button with a price.</summary>
    public static PrimaryButtonType ButtonOf(TofCurrencySpec? cost) => cost?.Type switch
    {
        TowerRules.Gems => PrimaryButtonType.PurchaseGems,
        TowerRules.Gold => PrimaryButtonType.PurchaseCoinsGreen,
        _ => PrimaryButtonType.PurchaseYellowFree,
    };

    private bool IsFree => Provider.EntryCost is not { Type: TowerRules.Gems or TowerRules.Gold };
}
