using System.Numerics;
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>Shows the lemur, which leaps from head to head.</summary>
public sealed partial class LemurRenderer : CharacterRenderer
{
    /// <summary>Name of the leap off the last head.</summary>
    internal const string LastLeap = "LemurSpecial";

    private const float SecondsToTakeWeapons = 0.2f;

    /// <summary>Seconds added to a leap that starts before the previous one has ended.</summary>
    private const float SecondsOfHaste = 0.1f;

    private static readonly Color Chain = new(1, 0.82f, 0.25f, 0.8f);

    [Dependency] private static partial GameCore Core { get; }

    /// <summary>Shows the lemur's player where the next head may be. It does not move with the lemur.</summary>
    [Field] private GroundHint _chainHint = null!;

    [Field] private SkillObject _skill = null!;
    [Field] private float _jumpHeight = 3.2f;
    [Field] private float _enemyHeadHeight = 1.5f;
    [Field] private PooledParticleSystem? _trailRenderer;
    [Field] private PooledParticleSystem? _waterLandingVFX;
    [Field] private PooledParticleSystem? _landingVFX;

    /// <summary>One effect for each leap. The last one is used for all further leaps.</summary>
    [Field] private PooledParticleSystem[] _jumpLevelsVFX = [];

    private CharacterLift _lift = null!;
    private Tween _actualSequence;

    /// <summary>True from the first leap until the special ends.</summary>
    private bool _isInUse;

    public override void ShowSpecialAnim(SpecialProperties properties)
    {
        IsAimingSpecial = false;
        _isInUse = true;
        ResetTrigger(EndSpecialTrigger);
        base.ShowSpecialAnim(properties);
        Weapons.EmptyHands(true);
        _trailRenderer.Begin();

        var hasTarget = properties.TargetNetId > 0;
        var seconds = Clamp(Vector3.Distance(Transform.Position, properties.Position) / Read(NetworkDataType.Speed), Read);
        if (_actualSequence.IsAlive)
        {
            CutLeapShort();
            seconds += SecondsOfHaste;
        }

        Leap(seconds, hasTarget ? _enemyHeadHeight : 0, () =>
        {
            if (hasTarget || properties.Level >= (int)Read(NetworkDataType.TotalJumps))
                _jumpLevelsVFX[Math.Clamp(properties.Level, 0, _jumpLevelsVFX.Length - 1)].Begin();
            if (!hasTarget)
                SetTrigger(EndSpecialTrigger);
        });

        if (!properties.IsLocalPlayer || !hasTarget)
        {
            _chainHint.Hide();
            return;
        }

        _chainHint.Transform.SetParent(null);
        _chainHint.ShowCircle(properties.Position, Read(NetworkDataType.ChainRadius));
        _chainHint.Paint(Chain);
    }

    public override void EndSpecialAnim(SpecialProperties properties)
    {
        _isInUse = false;
        CutLeapShort();
        _trailRenderer.End();
        _chainHint.Hide();
        var seconds = SecondsOfDrop(Read);
        if (properties.Name == LastLeap)
        {
            ResetTrigger(EndSpecialTrigger);
            base.ShowSpecialAnim(properties);
            Leap(seconds, 0, Land);
        }
        else
        {
            _actualSequence = _lift.MoveTo(0, seconds / 2, Ease.InSine);
            Land();
        }

        if (!IsAimingSpecial)
            Weapons.FillHands(SecondsToTakeWeapons);
    }

    public override void OnDeath()
    {
        base.OnDeath();
        Stop();
    }

    public override void ResetState()
    {
        base.ResetState();
        Stop();
    }

    /// <summary>Returns the duration of the leap off the last head, in seconds.</summary>
    internal static float SecondsOfDrop(Func<NetworkDataType, float> read) => Clamp(read(NetworkDataType.DropRadius) / read(NetworkDataType.DropSpeed), read);

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        _lift = new CharacterLift(this);
        Look.Release(_chainHint.SceneObject);
    }

    protected override void AimSpecial(bool isAiming)
    {
        if (isAiming)
            Weapons.EmptyHands(true);
        else if (!_isInUse)
            Weapons.FillHands(SecondsToTakeWeapons);
    }

    protected override void OnDestroy()
    {
        if (_chainHint.Exists())
            _chainHint.SceneObject.Destroy();

        base.OnDestroy();
    }

    private static float Clamp(float seconds, Func<NetworkDataType, float> read) =>
        float.IsFinite(seconds) ? Math.Clamp(seconds, read(NetworkDataType.MinValue), read(NetworkDataType.MaxValue)) : read(NetworkDataType.MinValue);

    private float Read(NetworkDataType type) => _skill.GetNetworkDataValue(type, SkillRarity.None);

    /// <summary>Animates a leap: up in the first half, and down to the end height in the second.</summary>
    private void Leap(float seconds, float end, Action onLanded) =>
        _actualSequence = Tween.Sequence()
            .Append(Tween.Value(_lift.Height, _jumpHeight, seconds / 2, SetHeight).Ease(Ease.OutSine))
            .Append(Tween.Value(_jumpHeight, end, seconds / 2, SetHeight).Ease(Ease.InSine))
            .For(CharacterModel)
            .OnComplete(onLanded);

    /// <summary>Ends a leap for the next one, which starts at the height that the lemur has reached.</summary>
    private void CutLeapShort()
    {
        var height = _lift.Height;
        _actualSequence.Kill(complete: true);
        _lift.Height = height;
    }

    private void SetHeight(float height) => _lift.Height = height;

    private void Land()
    {
        SetTrigger(EndSpecialTrigger);
        (Core.BiomeManager.GetBiome(Transform.Position).Type.IsWater() ? _waterLandingVFX : _landingVFX).Begin();
    }

    private void Stop()
    {
        _isInUse = false;
        _actualSequence.Kill();
        SetTrigger(EndSpecialTrigger);
        _trailRenderer.End();
        _chainHint.Hide();
        _lift.Ground();
    }
}
