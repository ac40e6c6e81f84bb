using Protos;

namespace Game.Account.Ads;

/// <summary>A row of rewards, one for each ad that the player watches in time. Times are Unix seconds.</summary>
public sealed record AdsRewardRoad(AdsRewardRoadSpec Spec, long StartsAt)
{
    public long GetRemainingTime(long now) => Math.Max(0, StartsAt + (long)Spec.Duration - now);

    public int GetWatchedAdsLimit() => Spec.AdsRewards.Count;
}

/// <summary>Finds the road of a time; they follow each other and then begin anew.</summary>
public static class AdsConfigSpecExtensions
{
    extension(AdsConfigSpec spec)
    {
        public long GetCycleLength() => spec.CyclicRoads.Sum(static road => (long)road.Duration);

        public long GetCurrentCycleStartsAt(long now) =>
            spec.GetCycleLength() is > 0 and var length ? now - (now - (long)spec.FirstTimestamp) % length : (long)spec.FirstTimestamp;

        /// <summary>None when there are no roads.</summary>
        public AdsRewardRoad? GetActiveRoad(long now)
        {
            var start = spec.GetCurrentCycleStartsAt(now);
            foreach (var road in spec.CyclicRoads)
            {
                if (now < start + (long)road.Duration)
                    return new AdsRewardRoad(road, start);

                start += (long)road.Duration;
            }

            return null;
        }
    }
}
