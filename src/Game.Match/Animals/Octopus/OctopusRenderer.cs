using System.Numerics;
using Engine.Animation;
using Game.Match.Effects;
using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the octopus: the ink that it throws flies in a high arc and becomes a cloud where it lands.</summary>
public sealed partial class OctopusRenderer : CharacterRenderer
{
    [Dependency] private partial GameCore Core { get; }
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    private const string InkBlob = "InkBlob";
    private const float JumpPower = 3;

    private static readonly AnimatorName Aiming = "Aiming";
    private static readonly AnimatorName ActiveStart = "ActiveStart";

    [Field] private SceneObject _projectile = null!;
    [Field] private PooledParticleSystem _burst = null!;

    /// <summary>The particle effects of both clouds are drawn for a radius of 1.</summary>
    [Field] private PooledParticleSystem _allyCloud = null!;
    [Field] private PooledParticleSystem _enemyCloud = null!;

    /// <summary>Drips from the mouth while the octopus aims.</summary>
    [Field] private PooledParticleSystem? _drops;

    /// <summary>Parent of the flying ink and the cloud, which must not move with the octopus.</summary>
    [Field] private SceneObject _world = null!;

    private Tween _flight;

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        if (properties.Name != InkBlob)
            return;

        IsAimingSpecial = false;
        Clear();
        _world.SetParent(null, keepWorldPose: false);

        // Players who come when the cloud is there already do not see the throw.
        if (properties.TravelTime <= 0)
        {
            Spread(properties);
            return;
        }

        PlayState(ActiveStart, SpecialLayerIndex);
        Throw(properties);
    }

    public override void EndSpecialAnim(SpecialProperties properties) => Clear();

    public override void ResetState()
    {
        base.ResetState();
        Clear();
    }

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        Look.Release(_world);
    }

    protected override IEnumerable<Wait> RandomReaction() => Reaction(LobbyMidReactionDelay);

    protected override void OnDestroy()
    {
        if (_world.Exists())
            _world.Destroy();

        base.OnDestroy();
    }

    protected override void AimSpecial(bool isAiming)
    {
        SetBool(Aiming, isAiming);
        Weapons.EmptyHands(isAiming);
        if (isAiming)
            _drops.Begin();
        else
            _drops.End();
    }

    /// <summary>Shows the ink flying to its target and the cloud there. This goes on if the octopus dies meanwhile.</summary>
    private void Throw(SpecialProperties ink)
    {
        var from = Transform.Position + Vector3.UnitY;
        _projectile.SetActive(true);
        _flight = Tween.Sequence()
            .Append(Tween.Value(0, 1, ink.TravelTime, share =>
                _projectile.Transform.Position = Vector3.Lerp(from, ink.Position, share) + Vector3.UnitY * (4 * JumpPower * share * (1 - share))))
            .Append(() => Land(ink))
            .For(_world);
    }

    private void Land(SpecialProperties ink)
    {
        _projectile.SetActive(false);
        _burst.Transform.Position = ink.Position;
        _burst.Play();
        Spread(ink);
    }

    private void Spread(SpecialProperties ink)
    {
        var cloud = IsAlly(ink.PlayerNetId) ? _allyCloud : _enemyCloud;
        cloud.Transform.Position = ink.Position;
        cloud.Transform.LocalScale = new Vector3(ink.Radius);
        cloud.Play();
    }

    private bool IsAlly(uint octopus) =>
        MainPlayer?.Behaviour is var viewer && viewer.Exists() && (viewer.NetId == octopus || Core.RefereeHolder.IsSameTeam(viewer.NetId, octopus, strongOnly: false));

    private void Clear()
    {
        _flight.Kill();
        _projectile.SetActive(false);
        _allyCloud.End();
        _enemyCloud.End();
    }
}
