using Engine.Network;
using Game.Match.Health;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Weapons;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Shows that the turtle is in its shell, until the time is over, it shoots, or it is interrupted.</summary>
/// <remarks>Clients learn of it by the player's input, and those that receive the turtle later by the server's call.</remarks>
public sealed partial class ImmunitySpecialObserver : GameNetworkBehaviour, IShootable, IInterruptible
{
    public const string Special = "Immunity";

    private Routine _end;
    private bool _specialStarted;
    private int _endTick;

    /// <param name="endTick">The tick at which the time is over. It also identifies a use that this client has shown already.</param>
    public void StartSpecial(int endTick)
    {
        if (_specialStarted || endTick == _endTick)
            return;

        (_specialStarted, _endTick) = (true, endTick);
        var duration = (endTick - Tick) / (float)GameConstants.TicksPerSecond;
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

    [ClientCall(LastsUntil = nameof(RpcComeOut))] public partial void RpcHide(int endTick);

    [ClientCall] public partial void RpcComeOut();

    private void OnRpcHide(int endTick) => StartSpecial(endTick);

    private void OnRpcComeOut() => StopSpecial();

    private IEnumerator<Wait> StopAfter(float duration)
    {
        yield return Wait.Seconds(duration);
        StopSpecial();
    }
}
