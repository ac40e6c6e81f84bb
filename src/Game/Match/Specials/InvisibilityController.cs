using Game.Match.Core;

namespace Game.Match.Specials;

/// <summary>Makes its player unseen.</summary>
public abstract class InvisibilityController : GameNetworkBehaviour
{
    public abstract bool IsInvisible { get; }
}
