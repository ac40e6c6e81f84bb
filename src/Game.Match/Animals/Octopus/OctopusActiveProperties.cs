using Game.Match.Simulation;
using Game.Match.Status;

namespace Game.Match.Animals;

/// <summary>Values of the octopus's ink cloud.</summary>
public sealed partial class OctopusActiveProperties : DataAsset
{
    /// <summary>True if obstacles between the octopus and an enemy protect that enemy from the ink.</summary>
    [Field] public bool EnableInkCloudOcclusion { get; private set; }

    [Field] public StatusBehaviour BlindStatusBehaviour { get; private set; } = null!;

    /// <summary>Milliseconds for which blindness and slowness last after an enemy has left the ink.</summary>
    [Field] private int _blindDurationInMilSec = 1500;

    /// <summary>Distance that a blinded player can see, in world units.</summary>
    [Field] public float BlindRadius { get; private set; } = 3;

    [Field] public StatusBehaviour SlowStatusBehaviour { get; private set; } = null!;
    [Field] public int SlowTier { get; private set; } = -6;

    public int BlindDurationInTicks => GameCore.ToTicks(_blindDurationInMilSec);
}
