using System.Numerics;
using Game.Match.Effects;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Shows the raccoon: it dashes away in a cloud of dust, which leaves a trail.</summary>
public sealed partial class RaccoonRenderer : CharacterRenderer
{
    /// <summary>Factors from the strength and length of the dash to the size of the trail.</summary>
    private const float WidthPerDash = 1 / 50f;
    private const float LengthPerDistance = 0.125f;

    /// <summary>Seconds for which the dust stays where the dash began.</summary>
    private const float SecondsOfDust = 3;

    [Field] private SkillObject _dashSkill = null!;
    [Field] private PooledParticleSystem? _activeDust;
    [Field] private PooledParticleSystem? _activeDash;

    private Vector3 _start;
    private Quaternion _startRotation;
    private Routine _dash;
    private float _scaleRange;
    private float _duration;
    private bool _isRunning;
    private bool _leavesDust;

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        ShowSpecialStep(0);
        (_start, _startRotation) = (Transform.Position, Rotation);
        (_isRunning, _leavesDust) = (true, true);
        KeepDust();
        _activeDust.Begin();
        _activeDash.Begin();
        Look.ApplyOpacity(0);
        _dash.Stop();
        _dash = StartRoutine(Appear());
    }

    public override void ShowPassiveAnim(SpecialProperties properties)
    {
    }

    public override void UpdateLoop()
    {
        base.UpdateLoop();
        if (_leavesDust)
            KeepDust();
    }

    public override void OnDeath()
    {
        base.OnDeath();
        EndDash();
    }

    public override void ResetState()
    {
        base.ResetState();
        EndDash();
    }

    protected override void StartCallback()
    {
        base.StartCallback();
        _scaleRange = _dashSkill.GetNetworkDataValue(NetworkDataType.Dash, SkillRarity.None) * WidthPerDash;
        _duration = _dashSkill.GetNetworkDataValue(NetworkDataType.Duration, SkillRarity.None);
    }

    private IEnumerable<Wait> Appear()
    {
        yield return Wait.Seconds(_duration);
        _isRunning = false;
        Look.ApplyOpacity(1);
        yield return Wait.Seconds(SecondsOfDust - _duration);
        EndDash();
    }

    /// <summary>Keeps the dust at the start of the dash and stretches the trail from there to the raccoon.</summary>
    private void KeepDust()
    {
        if (_activeDust.Exists())
            _activeDust.Transform.SetPose(_start, _startRotation);
        if (!_activeDash.Exists())
            return;

        var way = Transform.Position - _start;
        _activeDash.Transform.SetPose(_start, _isRunning && way.LengthSquared() > 0.01f ? Engine.Rotation.Look(way, Vector3.UnitY) : _activeDash.Transform.Rotation);
        if (_isRunning)
            _activeDash.Transform.LocalScale = new Vector3(_scaleRange, _scaleRange, _scaleRange * LengthPerDistance * way.Length());
    }

    private void EndDash()
    {
        (_isRunning, _leavesDust) = (false, false);
        Look.ApplyOpacity(1);
    }
}
