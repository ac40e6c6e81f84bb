/*
 * Moves a copy of the caster's projectile from the nozzle to the target, then leaves copies of the
 * hit effects there and removes itself. StartProjectile sets everything up, Update calls Fly in
 * each frame, and Fly calls Hit once the way is covered.
 */
using System.Numerics;
using Engine.Particles;

namespace Thicket.Views;

/// <summary>Flies along its caster's curves and plays the hit at the target.</summary>
internal sealed partial class VFXArenaProjectile : Behaviour
{
    private const float SecondsOfHit = 3;

    private VFXArenaCaster _caster = null!;
    private Transform _target = null!;
    private ParticleSystem _projectile = null!;
    /// <summary>
    /// The covered share of the way, not seconds. It can exceed 1.
    /// </summary>
    private float _timer;
    private bool _isProjecting;

    public void StartProjectile(VFXArenaCaster caster, Transform target)
    {
        (_caster, _target, _isProjecting) = (caster, target, true);
        _projectile = caster.Projectile.SceneObject.Instantiate(SceneObject).GetComponent<ParticleSystem>()!;
        _projectile.SceneObject.SetActive(true);
        _projectile.Play();
        // Puts the projectile at the nozzle at once, not only at the next update.
        Fly();
    }

    protected override void Update()
    {
        if (_isProjecting)
            Fly();
    }

    private void Fly()
    {
        var share = MathF.Min(_timer, 1);
        Transform.Position = Vector3.Lerp(_caster.Nozzle.Position, _target.Position, share) + Vector3.UnitY * (_caster.Height.Evaluate(share) * _caster.HeightMultiplier);
        // The lower limit keeps a curve at zero or below from stopping the flight. At speed 2 the
        // way takes half a second.
        _timer += Runtime.Current.Time.Delta * Math.Clamp(_caster.Speed.Evaluate(share) * _caster.SpeedMultiplier, 0.01f, 100);
        if (share == 1)
            Hit();
    }

    private void Hit()
    {
        // Ends the flight first, so that later updates cannot hit again while the last particles
        // fade.
        _isProjecting = false;
        _projectile.Stop();
        Leave(_caster.Hit, SecondsOfHit);
        Leave(_caster.Status, _caster.DestroyDelay);
        CallLater(_caster.DestroyDelay, SceneObject.Destroy);
    }

    private void Leave(ParticleSystem? template, float seconds)
    {
        if (!template.Exists())
            return;

        var left = template.SceneObject.Instantiate();
        left.SetActive(true);
        left.Transform.Position = Transform.Position;
        // The caster does the waiting, because this object may be destroyed before the effect
        // ends.
        _caster.CallLater(seconds, left.Destroy);
    }
}
