using Game.Platform.Reporting;

namespace Game.Metagame.Rewards;

/// <summary>The player has earned or spent something.</summary>
/// <param name="Kind">"hard" for gems, "soft" for gold.</param>
[AnalyticsEvent("CurrencyVariation")]
public sealed record CurrencyVariation(string Kind, int BalanceAfter, int Delta);
