using System.Numerics;
using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Draws one spear that rises from the ground and sinks back.</summary>
public sealed partial class SpartanSpearRenderer : BaseRenderer
{
    private const float Depth = 1.5f;
    private const float SecondsUp = 0.07f;
    private const float SecondsThere = 0.25f;
    private const float SecondsDown = 0.2f;
    private const float LeanDegrees = 10;

    [Field] private SceneObject _body = null!;
    [Field] private PooledParticleSystem _dust = null!;

    /// <summary>The effect for unique weapons.</summary>
    [Field] private PooledParticleSystem _uniqueSparks = null!;

    private WeaponModel? _weapon;
    private Vector3 _place;
    private float _seconds;

    /// <param name="place">The place where the spear rises.</param>
    /// <param name="turn">A number that varies the angle of neighbouring spears.</param>
    /// <param name="ownerNetId">The network id of the owner, whose weapon gives the look.</param>
    /// <param name="rarity">The rarity of this weapon.</param>
    public void Setup(Vector3 place, float turn, uint ownerNetId, SkillRarity rarity)
    {
        _weapon ??= new WeaponModel(_body);
        _weapon.Show(ownerNetId, SkillCategory.Spear, rarity);
        _place = place with { Y = 0 };
        Transform.Rotation = Rotation.FromEuler(MathF.Sin(turn * 7) * LeanDegrees, turn * 360, MathF.Cos(turn * 5) * LeanDegrees);
        Rise();
        _dust.Play(_place, Quaternion.Identity);
        if (rarity == SkillRarity.Unique)
            _uniqueSparks.Play(_place, Quaternion.Identity);
    }

    protected override void LateUpdate()
    {
        _seconds += Runtime.Current.Time.Delta;
        Rise();
        if (_seconds > SecondsUp + SecondsThere + SecondsDown)
            SceneObject.SetActive(false);
    }

    private void Rise()
    {
        var up = Math.Clamp(_seconds / SecondsUp, 0, 1);
        var down = Math.Clamp((_seconds - SecondsUp - SecondsThere) / SecondsDown, 0, 1);
        Transform.Position = _place - new Vector3(0, Depth * (1 - up * (2 - up) + down * down), 0);
    }
}
