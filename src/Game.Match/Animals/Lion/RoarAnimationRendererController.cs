/*
 * Draws the sector of a coming roar and fills it as the lion draws breath. StartSpecial sets up
 * the renderer and restarts the clock, UpdateLoop advances the charge, and StopSpecial ends it
 * with a roar or hides it. A positive duration tells the latter two that a charge is in progress.
 */
using Game.Match.Flow;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Platform.Geometry;

namespace Game.Match.Animals;

/// <summary>Shows on clients where the lion is about to roar, and then the roar itself.</summary>
[Shows<RoarGunController>]
public sealed partial class RoarAnimationRendererController : GameBehaviour, ISpecial, IGameUpdateObserver
{
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial MainPlayerHolder MainPlayer { get; }

    private const string Roar = "RoarGun";

    private RoarRenderer? _roar;
    private float _seconds;
    private float _duration;

    public void StartSpecial(SpecialProperties properties)
    {
        if (properties.Name != Roar)
            return;

        // Built on the first roar and reused for later ones.
        if (!_roar.Exists())
        {
            _roar = Core.SceneObjectFactory.Instantiate<RoarRenderer>();
            _roar.Transform.SetParent(SceneObject.FindDrawnPlace(), keepWorldPose: false);
        }

        var viewer = MainPlayer.Behaviour;
        // Without a player to view for, the roar is drawn as not friendly.
        var isFriendly = viewer.Exists() && Core.RefereeHolder.IsSameTeam(viewer.NetId, GetComponent<PlayerController>()!.NetId, strongOnly: false);
        (_seconds, _duration) = (0, properties.Duration);
        _roar.Setup(properties.MoveDir.ToVector3(), properties.Range, properties.Angle, isFriendly);
    }

    public void StopSpecial(SpecialProperties properties)
    {
        if (properties.Name != Roar || !_roar.Exists() || _duration <= 0)
            return;

        // Stops UpdateLoop and makes a second call for the same roar return above.
        _duration = 0;
        if (properties.Duration < 0)
            _roar.Hide();
        else
            _roar.DoRoar();
    }

    public void UpdateLoop()
    {
        if (_duration <= 0 || !_roar.Exists())
            return;

        _seconds += Runtime.Current.Time.Delta;
        // 0.3 of 1.2 seconds gives 0.25; a late stop holds at 1.
        _roar.Charge(Math.Clamp(_seconds / _duration, 0, 1));
    }
}
