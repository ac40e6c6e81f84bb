using System.Numerics;
using Game.Match.Simulation;

namespace Game.Match.Weapons;

/// <summary>Shows a trap that lies on the ground.</summary>
[Shows<TrapController>]
public sealed partial class TrapRendererController : BaseRendererController<TrapRenderer>, ITrap
{
    [Dependency] private partial GameCore Core { get; }

    public override void DestroyRenderer()
    {
        if (Renderer.Exists())
            Renderer.SceneObject.Destroy();
    }

    public void ActivateTrap(Vector3 position)
    {
        if (!Renderer.Exists())
            return;

        Renderer.Transform.Position = position;
        Renderer.Bite();
    }

    protected override void AwakeCallback() => GetComponent<TrapController>()!.AddStartHandler(Initialize);

    protected override void OnInitialized() => Renderer = Core.SceneObjectFactory.Instantiate<TrapRenderer>();
}
