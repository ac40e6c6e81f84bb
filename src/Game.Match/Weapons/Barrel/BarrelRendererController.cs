/*
 * Connects a barrel's state with its model. AwakeCallback finds the barrel and waits for its
 * start, after which OnInitialized creates the renderer. From then on UpdateLoop sets the opacity
 * in each frame, until the barrel breaks and OnBarrelDestroy plays the end. Calls may arrive
 * before there is a renderer, so the methods check for it first. The pickup ring is separate from
 * the renderer and is created when first needed.
 */
using Game.Match.Arena;
using Game.Match.Cameras;
using Game.Match.Drops;
using Game.Match.Items;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Visibility;
using Game.Platform.Interpolation;

namespace Game.Match.Weapons;

/// <summary>Shows a barrel on clients, and how it breaks.</summary>
[Shows<BarrelController>]
public sealed partial class BarrelRendererController : BaseRendererController<BarrelRenderer>, IBarrelDestroyObserver, IBuilding, IPickupRenderer, IGameUpdateObserver, IDrawnPlace
{
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial MainPlayerHolder MainPlayer { get; }

    private const float PartlyHiddenOpacity = 0.5f;
    private const float RingRadius = 0.8f;
    private const float LargestFill = 0.4f;

    private BarrelController _barrel = null!;
    private VisibilityController? _visibility;
    private DroppableCircleCollectRenderer? _ring;
    private FloatInterpolator _fill = new(0, LargestFill);
    private bool _isInside;

    /// <summary>
    /// Until the renderer exists, the barrel's own place has to do.
    /// </summary>
    Transform IDrawnPlace.DrawnPlace => Renderer.Exists() ? Renderer.Transform : Transform;

    /// <summary>Updates the opacity. Bushes hide the barrel from other players, but not from the player inside.</summary>
    public void UpdateLoop()
    {
        // Stops at a broken barrel, as its pieces would otherwise take on the opacity of a hidden
        // player again.
        if (!Renderer.Exists() || _barrel.IsDestroy)
            return;

        var viewer = MainPlayer.VisibilityHolder;
        var isOwn = viewer.Behaviour.Exists() && viewer.Behaviour.NetId == _barrel.OwnerNetworkId;
        // The player inside sees their barrel in full even in a bush, and so does everyone if the
        // barrel has no VisibilityController. Only the remaining cases depend on the viewer.
        var status = isOwn || !_visibility.Exists() ? VisibilityStatus.Visible : viewer.Status(_visibility);
        // An opacity of 0 also disables the renderers. Inside a building the outline is off.
        Renderer.SetOpacity(status switch { VisibilityStatus.Visible => 1, VisibilityStatus.PartiallyVisible => PartlyHiddenOpacity, _ => 0 }, hasXRay: !_isInside);
    }

    public void OnEnterBuilding() => _isInside = true;

    public void OnExitBuilding() => _isInside = false;

    public void OnStartPickup(bool fullConsumables, float percentage)
    {
        // Created once per barrel and only hidden afterwards, so a later pickup uses the same
        // ring.
        if (!_ring.Exists())
        {
            _ring = Core.SceneObjectFactory.Instantiate<DroppableCircleCollectRenderer>("PickupRing");
            _ring.Transform.SetParent(Transform, keepWorldPose: false);
            _ring.SetRadius(RingRadius);
        }

        _fill.UpdateValue(percentage);
        _ring.SetVisible(true);
        _ring.SetPercentage(GameCore.Config.SkillsConfig.GetRarityColor(SkillRarity.None), _fill.CurrentValue);
    }

    public void OnStopPickup()
    {
        // A new interpolator starts at 0; the old one would let the next pickup begin at the fill
        // of the abandoned one.
        _fill = new FloatInterpolator(0, LargestFill);
        if (_ring.Exists())
            _ring.SetVisible(false);
    }

    public override void DestroyRenderer()
    {
        if (Renderer.Exists())
            Renderer.SceneObject.Destroy();
    }

    /// <summary>
    /// BarrelController marks itself as broken before it calls this, so UpdateLoop no longer
    /// overrides the opacity set here. The sound and the ring come before the check, as they need
    /// no renderer.
    /// </summary>
    public void OnBarrelDestroy()
    {
        GameCore.Config.SkillsConfig.GetSkillObject(SkillCategory.Consumable, SkillSubCategory.Barrel).GetSoundEvent(Platform.Sound.SoundType.SkillDestroyed).Play(SceneObject);
        OnStopPickup();
        if (!Renderer.Exists())
            return;

        // A barrel may break while it is hidden at opacity 0, and its end should be seen all the
        // same.
        Renderer.SetOpacity(1, hasXRay: false);
        Renderer.Explode();
        var camera = GameplayCameraController.Main;
        // The camera reacts only for the local player who was inside, not for those who watch.
        if (camera.Exists() && GameNetworkHelper.GetObjectFromNetIdValue<PlayerController>(_barrel.OwnerNetworkId) is { IsLocalPlayer: true })
            camera.OnInsideBarrelBreak();
    }

    protected override void AwakeCallback()
    {
        _barrel = GetComponent<BarrelController>()!;
        _visibility = GetComponent<VisibilityController>();
        _barrel.AddStartHandler(Initialize);
    }

    /// <summary>Creates the barrel's renderer. Some arenas have their own looks of barrels.</summary>
    protected override void OnInitialized()
    {
        var look = Core.SceneObjectFactory.GetTemplateFromBundle<BarrelRenderer>()!;
        // The variation replaces the template before it is instantiated, so a barrel keeps the
        // look of the arena in which it started.
        if (ArenaRoot.Current.Exists())
            look = Props.InVariation(ArenaRoot.Current)(look);

        Renderer = look.Instantiate().GetComponent<BarrelRenderer>();
    }
}
