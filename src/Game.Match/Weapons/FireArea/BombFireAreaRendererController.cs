/*
 * Creates and stops the flames by the tick rather than at the start of the area, since the area
 * can exist before it burns. FixedUpdateLoop compares the tick with StartTick and EndTick of the
 * area found in AwakeCallback.
 */
using Game.Match.Simulation;

namespace Game.Match.Weapons;

/// <summary>Shows burning ground on clients.</summary>
[Shows<BombFireAreaController>]
public sealed partial class BombFireAreaRendererController : BaseRendererController<BombFireAreaRenderer>, IGameFixedUpdateObserver
{
    [Dependency] private partial GameCore Core { get; }

    private BombFireAreaController _area = null!;
    private bool _ended;

    public override void DestroyRenderer()
    {
        if (Renderer.Exists())
            Renderer.SceneObject.Destroy();
    }

    public void FixedUpdateLoop()
    {
        // With ticks 100 to 150, the renderer is created in the first loop from 100 to 149. An
        // area first seen later gets none.
        if (!Renderer.Exists() && !_ended && Tick >= _area.StartTick && Tick < _area.EndTick)
        {
            Renderer = Core.SceneObjectFactory.Instantiate<BombFireAreaRenderer>(_area.RendererTemplate);
            Renderer.Setup(_area.Properties.Radius, _area.CollisionMask);
        }

        if (_ended || Tick < _area.EndTick)
            return;

        _ended = true;
        if (Renderer.Exists())
            Renderer.Stop();
    }

    protected override void AwakeCallback()
    {
        _area = GetComponent<BombFireAreaController>()!;
        _area.AddStartHandler(Initialize);
    }

    /// <summary>
    /// Empty because the renderer has to wait for StartTick.
    /// </summary>
    protected override void OnInitialized()
    {
    }
}
