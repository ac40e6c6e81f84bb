/*
 * Compares on every update whether the viewer should see the mark with whether a renderer exists,
 * and creates or destroys one only when the two differ. Showing it also forces an x-ray on the
 * prey's character under a name built from the eagle's id, and Fade takes it off under the same
 * name. Once the mark is removed, UpdateLoop only fades the renderer and no longer creates or
 * destroys it.
 */
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Animals;

/// <summary>Shows the mark on an eagle's prey, only to the eagle and its team.</summary>
[Shows<KillTargetController>]
public sealed partial class KillTargetRendererController : BaseRendererController<KillTargetRenderer>, IGameUpdateObserver
{
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    private KillTargetController _mark = null!;
    private PlayerRendererController? _prey;

    /// <summary>Unique for each eagle, because several can mark the same prey.</summary>
    private string Origin => $"eagletarget{_mark.Info.HunterId}";

    public void UpdateLoop()
    {
        if (_mark.IsRemoved)
        {
            Fade();
            return;
        }

        // A player who watches others may turn from an eagle to another animal, and back.
        var main = MainPlayer?.Behaviour;
        // The prey's own player is ruled out before the team check, so it does not see that it is
        // marked.
        var isHunting = _mark.PlayerObject.Exists() && main.Exists() && main.NetId != _mark.Info.TargetId
            && Core.RefereeHolder.IsSameTeam(main.NetId, _mark.Info.HunterId, strongOnly: false);
        if (isHunting == Renderer.Exists())
            return;

        if (isHunting)
            Show(_mark.PlayerObject!, isOwn: main!.NetId == _mark.Info.HunterId);
        else
            DestroyRenderer();
    }

    public override void DestroyRenderer()
    {
        // Fade still needs the renderer, so it has to run before the renderer is destroyed and
        // forgotten.
        Fade();
        if (Renderer.Exists())
            Renderer.SceneObject.Destroy();

        Renderer = null;
    }

    protected override void AwakeCallback()
    {
        _mark = GetComponent<KillTargetController>()!;
        _mark.AddStartHandler(Initialize);
    }

    protected override void OnInitialized()
    {
    }

    private void Show(SceneObject prey, bool isOwn)
    {
        Renderer = Core.SceneObjectFactory.Instantiate<KillTargetRenderer>();
        var hunter = GameNetworkHelper.GetObjectFromNetIdValue(_mark.Info.HunterId);
        // Without the eagle's object, the mark sets off from this object's own position.
        Renderer.Setup(hunter.Exists() ? hunter.Transform.Position : Transform.Position, prey, isOwn);
        _prey = prey.GetComponent<PlayerRendererController>();
        if (_prey.Exists() && _prey.Character.Exists())
            _prey.Character.Look.AddForceXRay(Origin);
    }

    private void Fade()
    {
        if (_prey.Exists() && _prey.Character.Exists())
            _prey.Character.Look.RemoveForceXRay(Origin);

        // With the prey forgotten, the Fade calls that UpdateLoop repeats after removal leave the
        // x-ray alone.
        _prey = null;
        if (Renderer.Exists())
            Renderer.Fade();
    }
}
