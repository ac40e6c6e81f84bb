using System.Numerics;
using Engine.Rendering;
using Game.Match.Drops;
using Game.Screens.Hud;

namespace Game.Screens.Tutorials;

/// <summary>Arrows over things on the ground that the player should pick up.</summary>
internal sealed partial class DropPointers(GameplayView view, bool isLionAbove = false)
{
    private const float Distance = 100;

    private readonly List<(DroppableController Drop, PointerView Pointer)> _pointers = [];

    /// <summary>
    /// Points at these drops and at no others. Hidden are the arrow over a drop that the player stands on, arrows out of the picture while another drop
    /// is in sight, and arrows that would lie on that of a nearer drop.
    /// </summary>
    public void PointAt(IEnumerable<DroppableController> drops)
    {
        DroppableController[] wanted = [.. drops];
        for (var i = _pointers.Count - 1; i >= 0; i--)
        {
            var (drop, pointer) = _pointers[i];
            if (drop.Exists() && wanted.Contains(drop))
                continue;

            // The match may have destroyed the pointer already.
            if (pointer.Exists())
                pointer.SceneObject.Destroy();

            _pointers.RemoveAt(i);
        }

        foreach (var drop in wanted)
        {
            if (!_pointers.Exists(pointer => pointer.Drop == drop))
                _pointers.Add((drop, Create(drop)));
        }

        // If no drop is in sight, only the arrow to the nearest one shows.
        var player = view.CameraController.PlayerPosition;
        var isOneInSight = _pointers.Exists(static shown => shown.Pointer.IsTargetInSight);
        var shown = new List<PointerView>();
        foreach (var (drop, pointer) in _pointers.OrderBy(pointer => Vector3.DistanceSquared(pointer.Drop.Transform.Position, player)))
        {
            if (drop.HasAnyPlayerOnTopOf || (isOneInSight ? !pointer.IsTargetInSight : shown.Count > 0) || shown.Exists(pointer.Overlaps))
            {
                pointer.Hide();
                continue;
            }

            pointer.Show();
            shown.Add(pointer);
        }
    }

    private PointerView Create(DroppableController drop)
    {
        var pointer = PointerView.Create(view.SceneObject);
        pointer.FollowWorldPosition(drop.Transform, view.CameraController.GetComponent<Camera>()!);
        pointer.AnimateArrowMove(new PointerMotion(Distance, PointerDirection.Bottom) { IsLionAbove = isLionAbove });
        return pointer;
    }
}
