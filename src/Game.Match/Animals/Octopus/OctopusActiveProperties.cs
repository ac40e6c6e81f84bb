using Game.Match.Simulation;
using Game.Match.Status;

namespace Game.Match.Animals;

/// <summary>What happens to those who stand in the octopus's ink.</summary>
public sealed partial class OctopusActiveProperties : DataAsset
{
    /// <summary>Who stands behind something, as seen from the octopus, keeps clean.</summary>
    [Field] public bool EnableInkCloudOcclusion { get; private set; }

    [Field] public StatusBehaviour BlindStatusBehaviour { get; private set; } = null!;

    /// <summary>How long the ink stays in the eyes and on the feet.</summary>
    [Field] private int _blindDurationInMilSec = 1500;

    /// <summary>How far one still sees.</summary>
    [Field] public float BlindRadius { get; private set; } = 3;

    [Field] public StatusBehaviour SlowStatusBehaviour { get; private set; } = null!;
    [Field] public int SlowTier { get; private set; } = -6;

    public int BlindDurationInTicks => GameCore.ToTicks(_blindDurationInMilSec);
}
