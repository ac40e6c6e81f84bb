using Game.Match.Core;

namespace Game.Match.World;

/// <summary>Decides who sees the character or thing that it belongs to.</summary>
public abstract class VisibilityController : GameNetworkBehaviour
{
    public abstract VisibilityStatus IsVisibleBy(VisibilityController other);

    /// <summary>On the server, shows its owner for a moment, since it did or suffered something.</summary>
    public abstract void RefreshAction();
}
