namespace Game.Platform.Ads;

/// <summary>The placements of ads that the remote settings allow. By default only ads with a reward are shown.</summary>
public sealed class AdsConfig
{
    public bool Enabled { get; set; } = true;

    public IReadOnlyList<string> AllowedPlacements { get; set; } =
    [
        nameof(AdPlacement.MultiplyRewards), nameof(AdPlacement.SpeedUpCrate), nameof(AdPlacement.LuckySpin), nameof(AdPlacement.YarvoTV),
    ];

    public bool IsPlacementActive(AdPlacement placement) => Enabled && AllowedPlacements.Contains(placement.ToString());
}
