using System.Numerics;
using Engine;
using Game.Match.Characters;
using Game.Match.Core;

namespace Game.Match.World;

/// <summary>A skill that lies in the arena until somebody picks it up.</summary>
public abstract class DroppableController : GameNetworkBehaviour
{
    /// <summary>Whether a character may pick it up and has room for it.</summary>
    public virtual bool IsEligibleFor(SceneObject character) => true;

    /// <summary>On the server, says what lies there and where it comes from.</summary>
    /// <param name="skillProfile">The skill.</param>
    /// <param name="origin">What brought it to the ground.</param>
    /// <param name="dropOriginNetId">The player whose action did; 0 for nobody's.</param>
    public abstract void SetSkillProfile(SkillProfile skillProfile, DropOrigin origin, uint dropOriginNetId);

    /// <summary>Lets it fly from the player who had it to where it comes to rest.</summary>
    public abstract void OnPlayerDiedDrop(Vector3 newPosition, Vector3 lastPosition);
}
