using Engine;
using Game.Match.Core;

namespace Game.Match.World;

/// <summary>A skill that lies on the ground to be picked up.</summary>
public abstract class DroppableController : GameNetworkBehaviour
{
    /// <summary>Whether a character may pick it up and has room for it.</summary>
    public abstract bool IsEligibleFor(SceneObject character);
}
