namespace Game.Match.Weapons;

/// <summary>The barrels that stand in the arena when a match starts.</summary>
public sealed partial class BarrelData : DataAsset
{
    /// <summary>The object whose children mark the possible places.</summary>
    [Field] public SceneObject? BarrelPoints { get; set; }

    /// <summary>The number of places that get a barrel.</summary>
    [Field] public int BarrelSpawnCount { get; set; }
}
