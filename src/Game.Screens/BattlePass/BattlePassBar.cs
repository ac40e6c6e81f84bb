using System.Globalization;
using Engine.Ui;
using Game.Metagame;
using Game.Platform.Texts;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.BattlePass;

/// <summary>How far the player is towards the next tier of the battle pass, and what waits there; points fly to it.</summary>
public sealed partial class BattlePassBar : UiBehaviour
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    [Part] private CurrencyView _points = null!;

    /// <summary>Points that the player has and that still fly here.</summary>
    [Bind] public partial int OnTheWay { get; private set; }

    [Bind] public int Score => Caches.BattlePassRoadCache.Score - OnTheWay;
    [Bind] public float Gained => Next is { } next ? Score - From(next) : 0;
    [Bind] public float Needed => Next is { } next ? next.ScoreRequired - From(next) : 0;
    [Bind] public string Text => Next is { } next ? string.Create(CultureInfo.InvariantCulture, $"{Score}/{next.ScoreRequired}") : Localize("max", TextProcessingMode.AllUpperCase);
    [Bind] public Reward? Prize => Next?.Rewards?.Rewards.FirstOrDefault();

    /// <summary>Rewards that wait on the road and among the missions.</summary>
    [Bind] public int News => (Caches.BattlePassRoadCache.HasRewardsToCollect() ? 1 : 0) + Caches.MissionsCache.CountClaimable();

    /// <summary>The next tier of the lane that is the player's.</summary>
    private PlayerBattlePassPoint? Next =>
        (Caches.SubscriptionCache.IsSubscriber ? Caches.BattlePassRoadCache.PremiumRoad : Caches.BattlePassRoadCache.FreeRoad).FirstOrDefault(tier => tier.ScoreRequired > Score);

    /// <summary>Lets points that the player has just got fly here.</summary>
    /// <param name="from">Where they come from.</param>
    /// <returns>Ends when all of them have arrived.</returns>
    public Task Earn(int points, Component from)
    {
        // Who has gone elsewhere meanwhile sees them there at once.
        if (!IsActiveAndEnabled)
            return Task.CompletedTask;

        OnTheWay += points;
        _points.Earn(from.Transform.Position, points, () => OnTheWay -= points);
        return GameTask.Until(() => !_points.Exists() || !_points.IsEarning);
    }

    private static int From(PlayerBattlePassPoint next) => Caches.BattlePassRoadCache.PremiumRoad.LastOrDefault(tier => tier.ScoreRequired < next.ScoreRequired)?.ScoreRequired ?? 0;
}
