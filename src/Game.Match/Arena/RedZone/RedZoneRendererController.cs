using Game.Match.Simulation;
using Game.Platform.Interpolation;

namespace Game.Match.Arena;

/// <summary>Shows the zone on a client, with smooth changes of its place and radius.</summary>
[Shows<RedZoneController>]
public sealed partial class RedZoneRendererController : BaseRendererController<RedZoneRenderer>, IRedZoneRenderer, IGameUpdateObserver
{
    [Dependency] private partial GameCore Core { get; }

    /// <summary>The largest change of the place or radius, in world units, that is shown gradually. Larger changes are shown at once.</summary>
    private const float LongestGlide = 20;

    private RedZoneController _redZoneController = null!;
    private Vector3Interpolator _place;
    private FloatInterpolator _radius;

    public void UpdateLoop()
    {
        if (!Renderer.Exists())
            return;

        _place.UpdateValue(_redZoneController.Position);
        _radius.UpdateValue(_redZoneController.Radius);
        Renderer.UpdateRedZone(_radius.CurrentValue, _place.CurrentValue);
    }

    public void EnableBuildingParticles()
    {
        if (Renderer.Exists())
            Renderer.ShowElevatedParticles();
    }

    public void DisableBuildingParticles()
    {
        if (Renderer.Exists())
            Renderer.HideElevatedParticles();
    }

    public override void DestroyRenderer()
    {
        if (Renderer.Exists() && GameCore.Enabled)
            Core.SceneObjectFactory.Destroy(Renderer);

        Renderer = null;
    }

    protected override void AwakeCallback()
    {
        _redZoneController = GetComponent<RedZoneController>()!;
        _redZoneController.AddStartHandler(Initialize);
    }

    protected override void OnInitialized()
    {
        Renderer = Core.SceneObjectFactory.Instantiate<RedZoneRenderer>();
        Renderer.SetupRedZone();
        _place = new Vector3Interpolator(_redZoneController.Position, LongestGlide);
        _radius = new FloatInterpolator(_redZoneController.Radius, LongestGlide);
    }
}
