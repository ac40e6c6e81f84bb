/*
 * Keeps a slow status on each target near a full, living elephant and takes it away when the
 * target leaves or the puddles end. SkillStarted learns from the new special whether the trunk is
 * full. FixedUpdateLoop then switches the effect and compares the targets hit in this tick with
 * those remembered in _inside. The statuses are handled on the server, and clients are told when
 * the effect starts and ends.
 */
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Instincts;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Status;

namespace Game.Match.Animals;

/// <summary>Surrounds the elephant with puddles that slow enemies while its trunk is full of water.</summary>
public sealed partial class WaterAuraPrimalInstinct : PrimalInstinct, IGameFixedUpdateObserver, IActiveSkillProgress
{
    private const float EffectScale = 0.3f;

    [Field] private float _radius = 3;
    [Field] private int _slowTier = -6;

    /// <summary>
    /// A null value still marks the target as inside, so Affect is not tried again until the target
    /// has left.
    /// </summary>
    private readonly Dictionary<SceneObject, IStatusBehaviourInstance?> _inside = [];
    private readonly List<SceneObject> _left = [];
    private HitController _hits = null!;
    private HealthController _health = null!;
    private bool _isFull;
    private bool _isActive;

    public void SkillStarted(SceneObject user, SkillProfile skillProfile, SpecialGameInput? activeInput)
    {
        if (IsEnabled && IsServer)
            _isFull = skillProfile.SubCategory == SkillSubCategory.WaterGun;
    }

    public void SkillEnd(SceneObject user, SkillProfile? skillProfile, string reason)
    {
    }

    public void FixedUpdateLoop()
    {
        if (!IsServer)
            return;

        // An elephant that is knocked down or dead has no puddles.
        Spread(_isFull && !_health.IsDead());
        // After the puddles end, one more pass is needed while targets are still remembered, or
        // they would stay slowed.
        if (!_isActive && _inside.Count == 0)
            return;

        // Everyone inside counts as gone until Wet finds them again. With A and B inside and hits
        // on B and C, Wet takes B off the list and adds C, and the loop below then frees A.
        _left.Clear();
        _left.AddRange(_inside.Keys);
        if (_isActive)
            Wet();

        foreach (var target in _left)
        {
            if (_inside.Remove(target, out var slow))
                slow?.Remove();
        }
    }

    protected override void AwakeCallback()
    {
        _hits = GetComponent<HitController>()!;
        _health = GetComponent<HealthController>()!;
    }

    /// <summary>Removes the slow status from all players inside, for example when the player changes the animal.</summary>
    protected override void OnDestroy()
    {
        foreach (var slow in _inside.Values)
            slow?.Remove();

        _inside.Clear();
        base.OnDestroy();
    }

    private void Spread(bool isActive)
    {
        if (_isActive == isActive)
            return;

        _isActive = isActive;
        if (!isActive)
        {
            RpcEndEffect();
            return;
        }

        RpcResetEffect(_radius * EffectScale);
        RpcStartEffect();
    }

    private void Wet()
    {
        _hits.SetCollisionMask(GameplayHelper.PlayerDamageMask);
        var count = _hits.CheckHitColliders(_radius, NetId, Tick, 0, reduceHitRadiusOnObstacle: false);
        for (var i = 0; i < count; i++)
        {
            var target = _hits.HittingInfo[i].HitCollider.SceneObject;
            // A target hit through two colliders fails the first test the second time, but is then
            // found in _inside, so it is not slowed twice.
            if (!_left.Remove(target) && !_inside.ContainsKey(target))
                _inside.Add(target, Affect(target, SlowDown, _slowTier, null, EffectType.SlowStatus));
        }
    }
}
