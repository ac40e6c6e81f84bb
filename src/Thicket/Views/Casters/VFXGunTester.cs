using Engine.Animation;
using Engine.Particles;

namespace Thicket.Views;

/// <summary>Repeats a shot together with the animation of the shooter.</summary>
internal sealed partial class VFXGunTester : Behaviour
{
    private const float SecondsUntilIdle = 0.1f;

    [Field] private VFXProjectileTester _projectile = null!;
    [Field] private Transform _nozzle = null!;
    [Field] private Animator? _animator;
    [Field] private ParticleSystem? _birth;

    /// <summary>Seconds before the first shot, and between two shots after the animation.</summary>
    [Field] private float _castDuration = 0.5f;

    /// <summary>Seconds between the start of the animation and the shot.</summary>
    [Field] private float _shootDelay = 0.1f;

    [Field] private float _loopDuration = 2;

    /// <summary>Whether the shots miss.</summary>
    [Field] private bool _miss;

    protected override void Start() => StartRoutine(Repeat());

    private IEnumerable<Wait> Repeat()
    {
        while (true)
        {
            yield return Wait.Seconds(_castDuration);
            Aim(true);
            yield return Wait.Seconds(_shootDelay);
            Shoot();
            yield return Wait.Seconds(SecondsUntilIdle);
            Aim(false);
            yield return Wait.Seconds(MathF.Max(0, _loopDuration - _shootDelay - SecondsUntilIdle));
        }
    }

    private void Aim(bool isShooting)
    {
        if (_animator.Exists())
            _animator.SetBool("IsAiming", isShooting);
    }

    private void Shoot()
    {
        if (_birth.Exists())
            _birth.Play();

        var shot = _projectile.SceneObject.Instantiate();
        shot.Transform.SetPose(_nozzle.Position, _nozzle.Rotation);
        shot.GetComponent<VFXProjectileTester>()!.Miss = _miss;
        shot.SetActive(true);
    }
}
