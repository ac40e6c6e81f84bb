/*
 * The server alternates between rest and search. After the cooldown it picks spots around the
 * wearer, and from then on measures the distance to them in each tick. Reaching a spot, or
 * straying too far from where the search began, clears all spots and starts the cooldown again.
 * During a search only the wearer's client gets signs of the nearest spot, while a find is shown
 * to all clients.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Arena;
using Game.Match.Drops;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Geometry;

namespace Game.Match.Items;

/// <summary>Leads its wearer to droppables buried nearby. Only the first one that the wearer reaches is dug out.</summary>
[ItemAttr(Radius, Cooldown, HealthKit)]
public sealed partial class ItemMetalDetectorController : BaseItemController, IGameFixedUpdateObserver, IHealth
{
    [Dependency] private partial GameCore Core { get; }

    private const string Radius = "consumable_finder_radius";
    private const string Cooldown = "consumable_finder_cooldown";
    private const string HealthKit = "consumable_finder_healthkit_percentage";
    private const float DistanceToFind = 5;
    private const int TicksBetweenSigns = 20;
    private const int MostSpots = 6;
    private const float DegreesApart = 72;
    private const float DegreesBetween = 6;

    private static readonly SkillSubCategory[] Finds = [SkillSubCategory.DestructibleBox, SkillSubCategory.Trap, SkillSubCategory.Barrel, SkillSubCategory.BulletProof];

    private readonly List<Vector3> _spots = [];
    private HealthController _health = null!;
    /// <summary>
    /// Where the wearer stood when the spots were picked; it does not move along.
    /// </summary>
    private Vector3 _center;
    /// <summary>
    /// The squared distance to the nearest spot when the search began, as a measure for later
    /// signs. 0 means not yet measured.
    /// </summary>
    private float _firstDistance;
    private int _nextSearchTick;

    /// <summary>The factor for the probability of a med-kit. It grows with every find that is none.</summary>
    private int _chances = 1;

    public void FixedUpdateLoop()
    {
        if (!IsServer || _health.IsDead() || Tick < _nextSearchTick)
            return;

        if (_spots.Count == 0)
            Bury();

        // If no place was suitable, no cooldown starts, and the next tick tries again from where
        // the wearer is then.
        if (_spots.Count == 0)
            return;

        var nearest = float.MaxValue;
        foreach (var spot in _spots)
        {
            // Squared, like the nearest distance and the first one sent to the client; compare
            // them only with other squares, such as 25 for the 5 within which a spot is found.
            var distance = Vector3.DistanceSquared(spot, Transform.Position);
            if (distance <= DistanceToFind * DistanceToFind)
            {
                DigOut(spot);
                Rest();
                // Has to leave the loop here, because the rest has cleared the list that is being
                // walked through.
                return;
            }

            nearest = MathF.Min(nearest, distance);
        }

        // With a radius of 10, the search is given up once the wearer is more than 20 away from
        // its centre.
        if (Vector3.Distance(_center, Transform.Position) > 2 * Get(Radius))
        {
            Rest();
            return;
        }

        if (_firstDistance == 0)
            _firstDistance = nearest;

        if (IsConnectionReady && Tick % TicksBetweenSigns == 0)
            TargetShowNearness(nearest, _firstDistance);
    }

    /// <summary>
    /// Only hides the signs. The spots stay, so a wearer who comes back to life goes on with the
    /// same search.
    /// </summary>
    public void OnFall() => Hide();

    protected override void AwakeCallback() => _health = GetComponent<HealthController>()!;

    /// <summary>
    /// Begins with a rest, so the first search also waits for a full cooldown.
    /// </summary>
    protected override void StartServerCallback() => Rest();

    [TargetCall(Channel = 3)] private partial void TargetShowNearness(float nearest, float first);

    [TargetCall] private partial void TargetHide();

    [ClientCall] private partial void RpcShowFind(Vector3 spot);

    private void Rest()
    {
        _spots.Clear();
        _firstDistance = 0;
        _nextSearchTick = Tick + GetTicks(Cooldown);
        Hide();
    }

    private void Hide()
    {
        if (IsServer && IsConnectionReady)
            TargetHide();
    }

    private void Bury()
    {
        _center = Transform.Position;
        for (var i = 0; i < MostSpots; i++)
        {
            var angle = _random.Range(i * DegreesApart + DegreesBetween, (i + 1) * DegreesApart - DegreesBetween);
            var spot = _center + Vector3.Transform(Vector3.UnitZ, Rotation.Yaw(angle)) * _random.Range(Get(Radius), Get(Radius) + 1);
            // Drops places that nobody can walk to or that lie in water, so a search may have
            // fewer spots than were tried, or none.
            if (PhysicsHelper.IsPointInNavMesh(spot) && !Core.BiomeManager.GetBiome(spot).Type.IsWater())
                _spots.Add(spot);
        }
    }

    private void DigOut(Vector3 spot)
    {
        // With a share of 0.25 the limit is 0.25 at the first find, 0.5 at the second and 0.75 at
        // the third if no med-kit came before. A med-kit sets it back to 0.25.
        var isMedKit = _random.NextFloat() <= Get(HealthKit) * _chances;
        _chances = isMedKit ? 1 : _chances + 1;
        var skills = GameCore.Config.SkillsConfig;
        var find = isMedKit
            ? skills.GetSkillObject(SkillCategory.MedKit, SkillSubCategory.Heal)
            : skills.GetSkillObject(SkillCategory.Consumable, Finds[_random.Next(Finds.Length)]);
        DroppableSpawner.Drop(find.GetSkillProfile(SkillRarity.None)!, spot, DropOrigin.Death);
        RpcShowFind(spot);
    }

    private void OnTargetShowNearness(float nearest, float first)
    {
        SceneObject.StartEffect(EffectType.MetalDetectorWave);
        SceneObject.UpdateEffect(EffectType.MetalDetectorWave, nearest, first);
    }

    private void OnTargetHide() => SceneObject.StopEffect(EffectType.MetalDetectorWave);

    private void OnRpcShowFind(Vector3 spot) => SceneObject.StartEffect(EffectType.MetalDetectorDirt, 0, spot);
}
