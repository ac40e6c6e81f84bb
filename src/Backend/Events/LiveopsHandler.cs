using Backend.Hosting;
using Game.Account.Events;
using Game.Account.RemoteActions;
using Game.Account.Shop;
using Protos;

namespace Backend.Events;

/// <summary>Tells clients which promotions are running.</summary>
internal sealed class LiveopsHandler(Visit visit) : ILiveops, IClientDependencies
{
    /// <remarks>On the server, too, a promotion takes effect only when the client has asked for it, so that both compute the same prices.</remarks>
    public async Task<GetLiveopsPromosAnswer> GetLiveopsPromos()
    {
        var running = new LiveopsPromos();
        var planned = visit.GetPlan<PromotionPlan>()?.Promotions ?? [];

        // The results of matches that began before the end of a promotion for trophies still need it. If another one runs by now, that one counts.
        foreach (var past in planned.Where(static plan => plan.Promotion.TrophyMultiplierInstance != null))
            Add(past, new LiveopsPromos { TrophyMultiplierInstance = past.Promotion.TrophyMultiplierInstance.Clone() }, visit.Now - PromotionRules.SecondsOfMatch);

        foreach (var plan in planned)
            Add(plan, plan.Promotion.Clone(), visit.Now);

        var promos = visit.Account.Get<LiveopsPromos>();
        if (!promos.Data.Equals(running))
            promos.Replace(running);

        return new GetLiveopsPromosAnswer { LiveopsPromos = promos.Data };

        void Add(PlannedPromotion plan, LiveopsPromos promotion, long time)
        {
            if (Occurrence.At(time, plan.Hours, plan.PauseHours) is { } turn)
                running.MergeFrom(SetTimes(promotion, (ulong)turn.Start, (ulong)turn.End));
        }
    }

    /// <remarks>The server never waits for these reports.</remarks>
    public async Task<DefaultAnswer> ClientDependencyLoaded(DependencyLoadedArgs args) => new();

    private static LiveopsPromos SetTimes(LiveopsPromos promos, ulong start, ulong end)
    {
        if (promos.CoinRushInstance is { } rush)
            (rush.StartTime, rush.EndTime) = (start, end);

        if (promos.RerollInstance?.FreeData is { } draws)
            (draws.StartDate, draws.EndDate) = (start, end);

        if (promos.UpgradeManiaInstance is { } mania)
            (mania.StartTime, mania.EndTime) = (start, end);

        if (promos.ClanBonusInstance is { } bonus)
            (bonus.StartTime, bonus.EndTime) = (start, end);

        if (promos.TrophyMultiplierInstance is { } trophies)
            (trophies.StartTime, trophies.EndTime) = (start, end);

        if (promos.CharTokensInChestsMultiplierInstance is { } tokens)
            (tokens.StartTime, tokens.EndTime) = (start, end);

        if (promos.MiniCollectionsInstance is { } collection)
            (collection.StartTime, collection.EndTime) = (start, end);

        foreach (var crates in promos.CratePromosInstances)
            (crates.StartTime, crates.EndTime) = (start, end);

        return promos;
    }
}
