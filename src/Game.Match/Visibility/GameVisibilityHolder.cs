using Game.Match.Simulation;

namespace Game.Match.Visibility;

/// <summary>What the player of this program sees, or the one whom he watches.</summary>
public sealed class GameVisibilityHolder : NetworkBehaviourHolder<VisibilityController>
{
    /// <summary>Everything, as long as there is no player.</summary>
    public VisibilityStatus Status(VisibilityController controller) => controller.IsVisibleBy(Behaviour);

    public bool CanSee(VisibilityController controller) => Status(controller) != VisibilityStatus.Invisible;

    public bool IsSame(VisibilityController controller) => Behaviour.Exists() && Behaviour == controller;
}
