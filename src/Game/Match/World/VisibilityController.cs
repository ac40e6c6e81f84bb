using Game.Match.Core;

namespace Game.Match.World;

/// <summary>Decides who sees the character or thing that it belongs to.</summary>
public abstract class VisibilityController : GameNetworkBehaviour
{
    public abstract VisibilityStatus IsVisibleBy(VisibilityController other);

    /// <summary>The owner acts, which gives it away for a moment.</summary>
    public virtual void RefreshAction()
    {
    }
}
