using Game.Match.Health;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Weapons;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Shows that the turtle is in its shell, until the time is over, it shoots, or it is interrupted.</summary>
public sealed class ImmunitySpecialObserver : Behaviour, IShootable, IInterruptible
{
    public const string Special = "Immunity";

    private Routine _end;
    private bool _specialStarted;

    public void StartSpecial(float duration)
    {
        if (_specialStarted)
            return;

        _specialStarted = true;
        _end = StartRoutine(StopAfter(duration));
        foreach (var observer in SceneObject.Each<ISpecial>())
            observer.StartSpecial(new SpecialProperties(Special, Duration: duration));
    }

    public void StopSpecial()
    {
        if (!_specialStarted)
            return;

        _specialStarted = false;
        _end.Stop();
        foreach (var observer in SceneObject.Each<ISpecial>())
            observer.StopSpecial(new SpecialProperties(Special));
    }

    public void OnPlayerShot(SkillCategory category, SkillSubCategory subCategory, short damage, int projectileId) => StopSpecial();

    void IInterruptible.Interrupt() => StopSpecial();

    private IEnumerator<Wait> StopAfter(float duration)
    {
        yield return Wait.Seconds(duration);
        StopSpecial();
    }
}
