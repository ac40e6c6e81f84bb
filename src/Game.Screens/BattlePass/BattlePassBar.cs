using System.Globalization;
using Engine.Ui;
using Game.Metagame;
using Game.Platform.Texts;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.BattlePass;

/// <summary>The player's progress towards the next tier of the battle pass, and the reward there. Won points fly here.</summary>
public sealed partial class BattlePassBar : UiBehaviour
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    [Part] private CurrencyView _points = null!;

    /// <summary>Points that the account has and that still fly towards the bar.</summary>
    [Bind] public partial int OnTheWay { get; private set; }

    [Bind] public int Score => Caches.BattlePassRoadCache.Score - OnTheWay;
    [Bind] public float Gained => Next is { } next ? Score - From(next) : 0;
    [Bind] public float Needed => Next is { } next ? next.ScoreRequired - From(next) : 0;
    [Bind] public string Text => Next is { } next ? string.Create(CultureInfo.InvariantCulture, $"{Score:N0}/{next.ScoreRequired:N0}") : Localize("max", TextProcessingMode.AllUpperCase);
    [Bind] public Reward? Prize => Next?.Rewards?.Rewards.FirstOrDefault();

    /// <summary>Counts unclaimed rewards: one for the whole road, and one for each mission.</summary>
    [Bind] public int News => (Caches.BattlePassRoadCache.HasRewardsToCollect() ? 1 : 0) + Caches.MissionsCache.CountClaimable();

    /// <summary>The next tier of the player's lane.</summary>
    private PlayerBattlePassPoint? Next =>
        (Caches.SubscriptionCache.IsSubscriber ? Caches.BattlePassRoadCache.PremiumRoad : Caches.BattlePassRoadCache.FreeRoad).FirstOrDefault(tier => tier.ScoreRequired > Score);

    /// <summary>Lets newly won points fly to the bar.</summary>
    /// <param name="from">Where the points start.</param>
    /// <returns>Ends when all points have arrived.</returns>
    public Task Earn(int points, Component from)
    {
        // If the player has left this screen meanwhile, the new total appears without the flight.
        if (!IsActiveAndEnabled)
            return Task.CompletedTask;

        OnTheWay += points;
        _points.Earn(from.Transform.Position, points, () => OnTheWay -= points);
        return GameTask.Until(() => !_points.Exists() || !_points.IsEarning);
    }

    private static int From(PlayerBattlePassPoint next) => Caches.BattlePassRoadCache.PremiumRoad.LastOrDefault(tier => tier.ScoreRequired < next.ScoreRequired)?.ScoreRequired ?? 0;
}
