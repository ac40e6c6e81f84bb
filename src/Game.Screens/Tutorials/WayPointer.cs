using System.Numerics;
using Engine.Rendering;
using Game.Screens.Hud;

namespace Game.Screens.Tutorials;

/// <summary>An arrow that leads the player to a place outside of the picture.</summary>
internal sealed partial class WayPointer : IDisposable
{
    private const float Distance = 100;

    private readonly SceneObject _goal = new("Goal");
    private readonly PointerView _pointer;
    private readonly Camera _camera;

    public WayPointer(GameplayView view)
    {
        _camera = view.CameraController.GetComponent<Camera>()!;
        _pointer = PointerView.Create(view.SceneObject);
        _pointer.FollowWorldPosition(_goal.Transform, _camera);
        _pointer.AnimateArrowMove(new PointerMotion(Distance, PointerDirection.Bottom) { IsLionAbove = true });
        _pointer.Hide();
    }

    public void Dispose()
    {
        // The match may have destroyed them already.
        if (_pointer.Exists())
            _pointer.SceneObject.Destroy();
        if (_goal.Exists())
            _goal.Destroy();
    }

    /// <summary>Sets the place to which the arrow leads. Null hides it.</summary>
    public void LeadTo(Vector3? place)
    {
        if (place is not { } goal || IsInSight(goal))
        {
            _pointer.Hide();
            return;
        }

        _goal.Transform.Position = goal;
        _pointer.Show();
    }

    private bool IsInSight(Vector3 place)
    {
        var seen = _camera.WorldToViewportPoint(place);
        return seen.X is >= 0 and <= 1 && seen.Y is >= 0 and <= 1;
    }
}
