namespace Game.Platform.Ads;

/// <summary>Which ads the remote settings allow. They may say nothing; then ads only come where they bring something.</summary>
public sealed class AdsConfig
{
    public bool Enabled { get; set; } = true;

    public IReadOnlyList<string> AllowedPlacements { get; set; } =
    [
        nameof(AdPlacement.MultiplyRewards), nameof(AdPlacement.SpeedUpCrate), nameof(AdPlacement.LuckySpin), nameof(AdPlacement.YarvoTV),
    ];

    public bool IsPlacementActive(AdPlacement placement) => Enabled && AllowedPlacements.Contains(placement.ToString());
}
