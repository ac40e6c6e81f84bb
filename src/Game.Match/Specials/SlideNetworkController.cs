using Game.Match.Simulation;

namespace Game.Match.Specials;

/// <summary>Lets its player slide.</summary>
public abstract class SlideNetworkController : GameNetworkBehaviour
{
    public abstract bool IsSliding { get; }

    /// <param name="ignoreNonCancelableDelay">Even before its player may end it.</param>
    public abstract void TryStopSlide(bool ignoreNonCancelableDelay);
}
