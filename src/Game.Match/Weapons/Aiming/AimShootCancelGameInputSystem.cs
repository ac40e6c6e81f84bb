using Game.Match.Animals;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Weapons;

/// <summary>Fires a burst, or lets the weapon hang without one.</summary>
public sealed class AimShootCancelGameInputSystem(
    GameInventoryController inventory, GameInputController inputController, AimShootCancelGameInput release, SceneObject playerSceneObject, uint playerNetId)
    : GameInputSystem(playerSceneObject, playerNetId)
{
    private const float TicksPerMillisecond = 0.02f;

    public override bool RunOnClientExecutor => true;

    private SkillProfile? Skill => inventory.GetSkillInSlot(release.SlotType);

    public override bool PreValidate(out NetworkErrorType error)
    {
        error = NetworkErrorType.None;
        return release.Canceled ? inventory.CanUseSkill(release.SlotType) : MayFire(ref error);
    }

    public override void ExecuteLogic()
    {
        if (Skill is not { } skill)
            return;

        if (!release.Canceled && !_sceneObject.GetComponent<AimShootController>().Exists())
            _sceneObject.AddComponent<AimShootController>().Setup(TimingOf(skill), release, inputController);
        if (IsServer)
            Show(skill, changeWeapon: false);
    }

    public override void ExecutePosNotify()
    {
        if (Skill is not { } skill)
            return;

        Show(skill, changeWeapon: true);
        if (!release.Canceled)
        {
            if (_sceneObject.GetComponent<ImmunityController>() is { } immunity)
                immunity.CancelImmunity();
            if (_sceneObject.GetComponent<InvisibilityController>() is { } invisibility)
                invisibility.CancelInvisibility();
        }

        if (_sceneObject.GetComponent<AimShootController>() is { } burst && (release.Canceled || burst.ShotsEnded))
            burst.Cancel();
    }

    /// <summary>Whoever sends a release must have something to fire: one use makes one burst.</summary>
    private bool MayFire(ref NetworkErrorType error)
    {
        if (release is { Buffered: true, IsReceived: false } || inventory.CanUseSkill(release.SlotType))
            return true;

        error = NetworkErrorType.CantUse;
        return false;
    }

    private void Show(SkillProfile skill, bool changeWeapon)
    {
        foreach (var aimed in _sceneObject.GetComponents<IAimWeapon>())
        {
            if (changeWeapon)
                aimed.UpdateWeapon(release.SlotType, skill, forceCreate: false);

            if (release.Canceled)
            {
                aimed.StopAimRotation();
                aimed.UnlockWeaponChange();
            }
            else
            {
                aimed.UpdateAimRotation(skill, release.Direction, isCancelling: false);
                aimed.LockWeaponChange();
            }
        }

        if (!release.Canceled)
            inventory.StartRoutine(WaitAndDisable((MillisecondsOf(skill, NetworkDataType.Duration) + MillisecondsOf(skill, NetworkDataType.StartDelay)) / 1000f));
    }

    private IEnumerator<Wait> WaitAndDisable(float duration)
    {
        yield return Wait.Seconds(duration);
        foreach (var aimed in inventory.GetComponents<IAimWeapon>())
        {
            aimed.StopAimRotation();
            aimed.UnlockWeaponChange();
        }
    }

    private AimShootProperties TimingOf(SkillProfile skill) => new(
        (short)MathF.Ceiling(MillisecondsOf(skill, NetworkDataType.Duration) * TicksPerMillisecond),
        (short)MathF.Round(MillisecondsOf(skill, NetworkDataType.StartDelay) * TicksPerMillisecond),
        (short)MathF.Ceiling(MillisecondsOf(skill, NetworkDataType.BulletPerMilli) * TicksPerMillisecond),
        release.SlotType);

    private static short MillisecondsOf(SkillProfile skill, NetworkDataType key) => skill.SkillData.Get<short>(key);
}
