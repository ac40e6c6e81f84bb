using Protos;

namespace Game.Account.Ads;

/// <summary>A series of rewards, one for each ad watched before the road ends. Times are in Unix seconds.</summary>
public sealed record AdsRewardRoad(AdsRewardRoadSpec Spec, long StartsAt)
{
    public long GetRemainingTime(long now) => Math.Max(0, StartsAt + (long)Spec.Duration - now);

    public int GetWatchedAdsLimit() => Spec.AdsRewards.Count;
}

/// <summary>Finds the road that is active at a time. The roads follow each other in a cycle.</summary>
public static class AdsConfigSpecExtensions
{
    extension(AdsConfigSpec spec)
    {
        public long GetCycleLength() => spec.CyclicRoads.Sum(static road => (long)road.Duration);

        public long GetCurrentCycleStartsAt(long now) =>
            spec.GetCycleLength() is > 0 and var length ? now - (now - (long)spec.FirstTimestamp) % length : (long)spec.FirstTimestamp;

        /// <summary>The active road; null if there are no roads.</summary>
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
