using Game.Match.Simulation;

namespace Game.Match.Specials;

/// <summary>Makes its player unseen.</summary>
public abstract class InvisibilityController : GameNetworkBehaviour
{
    public abstract bool IsInvisible { get; }

    /// <summary>On the server, makes the player invisible unless it is already.</summary>
    public abstract void SetupInvisibility(InvisibilityProperties properties, InvisibilityState state);

    /// <summary>On the server, ends the invisibility.</summary>
    public abstract void CancelInvisibility();
}
