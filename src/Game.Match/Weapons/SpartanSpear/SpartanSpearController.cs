using System.Numerics;
using Engine.Network;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Geometry;

namespace Game.Match.Weapons;

/// <summary>Spears that rise from the ground before a player, in waves. Each wave is farther away and wider.</summary>
/// <remarks>They deal damage only for the shot of a weapon. Ability graphs deal their damage themselves, and use this to show it.</remarks>
[Spawned]
[Reusable]
public sealed partial class SpartanSpearController : GameNetworkBehaviour, IGameFixedUpdateObserver, ISpawnable
{
    /// <summary>Ticks for which the spears of a wave stand.</summary>
    private const int TicksStanding = 10;

    private HitController _hitController = null!;
    private ProjectileProperties? _shot;
    private int _struckWaves;

    [Sync] public partial AbilitySystemWeaponProperties Properties { get; private set; }

    public int LandingTick => Properties.SpawnTick + Properties.LandingDelayInTicks;

    /// <summary>Ticks for which the ground is marked before each wave.</summary>
    public int TicksBetweenWaves => Math.Max(ToTicks(Properties.DelayBetweenWaves), 1);

    /// <summary>The number of waves that share a range evenly, each with about the usual depth.</summary>
    public static int CountWaves(float range, float waveSize) => waveSize > 0 ? Math.Max((int)MathF.Round(range / waveSize), 1) : 1;

    /// <summary>On the server, sets the properties before the spears are spawned.</summary>
    public void Setup(AbilitySystemWeaponProperties properties) => Properties = properties;

    /// <summary>On the server, lets each wave deal the damage of a shot.</summary>
    public void Sharpen(in ProjectileProperties shot) => _shot = shot;

    /// <summary>The centre of a wave, and half its width.</summary>
    public (Vector3 Center, float Radius) GetWave(int wave)
    {
        var distance = Properties.WaveSize * (wave + 0.5f);
        return (Properties.Origin + Properties.Direction * distance, MathF.Max(MathF.Tan(Properties.Angle * MathF.PI / 360) * distance, Properties.WaveSize / 2));
    }

    public void FixedUpdateLoop()
    {
        var wave = Properties.ActualWave + _struckWaves;
        if (wave < Properties.TotalWaves && Tick >= LandingTick + (_struckWaves + 1) * TicksBetweenWaves)
        {
            _struckWaves++;
            foreach (var observer in GetComponents<IWave>())
                observer.OnWave(wave);

            if (_shot is { } shot)
                Strike(wave, shot);
        }

        if (IsServer && Tick >= LandingTick + Properties.DurationInTicks)
            Unspawn();
    }

    protected override void AwakeCallback() => _hitController = GetComponent<HitController>()!;

    protected override void StartCallback()
    {
        _hitController.SetCollisionMask(GameplayHelper.PlayerDamageMask | GameplayHelper.ObstacleHitMask);

        // Clients show only the waves whose spears still stand: all waves after a late message, and only the last ones to players who come later.
        _struckWaves = Math.Max((Tick - LandingTick - TicksStanding) / TicksBetweenWaves, 0);
    }

    private void Strike(int wave, in ProjectileProperties shot)
    {
        var owner = GameNetworkHelper.GetObjectFromNetIdValue(shot.PlayerNetId);
        var lerp = owner.Exists() && owner.GetComponent<PlayerLatencyController>() is { } latency ? latency.LerpTicks : 0;
        var (center, radius) = GetWave(wave);
        var depth = Properties.WaveSize / 2;
        var across = Vector3.Cross(Vector3.UnitY, Properties.Direction) * MathF.Max(radius - depth, 0);

        // A strip with the depth of the wave: the area that a circle covers when it moves from one side to the other.
        var hits = _hitController.CheckHitColliders(
            depth, shot.PlayerNetId, Tick - lerp, rayCastLayer: 0, reduceHitRadiusOnObstacle: false, center + across, center - across, GameplayHelper.DodgeMask);
        foreach (var hit in _hitController.HittingInfo.AsSpan(0, hits))
        {
            if (HitDelivery.Dodges(hit))
                continue;

            var data = new HitData(
                shot.PlayerNetId, shot.AttackId, shot.Damage, shot.Knockback, Properties.Direction, hit.HitPoint, 0, SkillCategory.Spartan, SkillSubCategory.AbilitySystemWeapon, shot.IsCritical, shot.StatusShootArray);
            HitDelivery.Deliver(hit, data, owner, SkillCategory.Spear);
        }
    }
}
