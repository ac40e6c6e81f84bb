/*
 * Ends the marks that the same player set before, then creates a new one at the input's position.
 */
using Game.Match.Input;
using Game.Match.Simulation;
using Game.Platform.Objects;

namespace Game.Match.Teams;

/// <summary>Marks the place that a teammate points out, in place of their previous mark.</summary>
[CarriesOut(InputType.NotifyTeam)]
public sealed partial class NotifyTeamInputSystem : GameInputSystem<NotifyTeamInput>
{
    [Dependency] private static partial GameCore Core { get; }

    private const string Tag = "TeamNotification";
    private const short Duration = 180;

    public override void ExecutePosNotify()
    {
        foreach (var marker in SceneObjectContainer.GetSceneObjectsWithTag(Tag))
        {
            // Invalidate only zeroes the duration; the mark destroys itself in its next
            // FixedUpdate, so it can briefly exist beside the new one.
            if (marker.GetComponent<TeamNotificationController>() is { } earlier && earlier.CreatorNetId == PlayerNetId)
                earlier.Invalidate();
        }

        var made = Core.SceneObjectFactory.Instantiate<TeamNotificationController>();
        // The input is a point on the ground plane: its Y becomes the world's Z, at height 0.
        made.Transform.Position = new(Input.Position.X, 0, Input.Position.Y);
        made.Setup(PlayerNetId, Input.NotifyType, Duration);
    }
}
