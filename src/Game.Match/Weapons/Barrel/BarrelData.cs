namespace Game.Match.Weapons;

/// <summary>Where barrels stand when a match starts.</summary>
public sealed partial class BarrelData : DataAsset
{
    /// <summary>The places, as its children.</summary>
    [Field] public SceneObject? BarrelPoints { get; set; }

    /// <summary>How many of the places get a barrel.</summary>
    [Field] public int BarrelSpawnCount { get; set; }
}
