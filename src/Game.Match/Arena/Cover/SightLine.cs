using System.Numerics;
using Engine.Rendering;

namespace Game.Match.Arena;

/// <summary>The way from the camera to the player's own animal, which nothing large may block.</summary>
internal sealed partial class SightLine
{
    [Dependency] private partial FoliageWalkers FoliageWalkers { get; }

    /// <summary>How much of what stands in the way can still be seen.</summary>
    public const float Opacity = 0.35f;

    private const float AnimalRadius = 0.3f;

    private int _frame = -1;
    private bool _isKnown;
    private Vector3 _animal;
    private Vector3 _toCamera;

    /// <summary>The opacity that something round should have.</summary>
    public float OpacityOf(Vector3 center, float radius)
    {
        Refresh();
        if (!_isKnown)
            return 1;

        var away = center - _animal;
        var along = Vector3.Dot(away, _toCamera);
        return along > 0 && (away - _toCamera * along).Length() < radius + AnimalRadius ? Opacity : 1;
    }

    private void Refresh()
    {
        var frame = Runtime.Current.Time.FrameCount;
        if (_frame == frame)
            return;

        _frame = frame;
        var own = FoliageWalkers.All.Find(static walker => walker.IsOwn);
        var camera = Camera.Main;
        _isKnown = own.Exists() && camera.Exists();
        if (!_isKnown)
            return;

        _animal = own!.Transform.Position + new Vector3(0, 0.7f, 0);
        _toCamera = Vector3.Normalize(camera!.Transform.Position - _animal);
    }
}
