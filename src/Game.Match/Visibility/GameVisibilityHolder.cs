using Game.Match.Simulation;

namespace Game.Match.Visibility;

/// <summary>The sight of the player whom this client controls or watches.</summary>
public sealed class GameVisibilityHolder : NetworkBehaviourHolder<VisibilityController>
{
    /// <summary>How well the player sees a character. Without a player, everything is visible.</summary>
    public VisibilityStatus Status(VisibilityController controller) => controller.IsVisibleBy(Behaviour);

    public bool CanSee(VisibilityController controller) => Status(controller) != VisibilityStatus.Invisible;

    public bool IsSame(VisibilityController controller) => Behaviour.Exists() && Behaviour == controller;
}
