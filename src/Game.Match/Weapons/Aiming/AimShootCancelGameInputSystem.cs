using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Objects;

namespace Game.Match.Weapons;

/// <summary>Fires a burst at the end of an aim, or ends the aim without one.</summary>
[CarriesOut(InputType.AimShootCancel)]
public sealed class AimShootCancelGameInputSystem : GameInputSystem<AimShootCancelGameInput>
{
    public override bool RunOnClientExecutor => true;

    /// <summary>Every input is relayed. A client that misses it would not show the burst, or show the player aiming for ever.</summary>
    public override bool IsRelayThrottled => false;

    public override bool GivesAway => !Input.Canceled;

    public override bool EndsAim => true;

    public override bool SpendsUse => !Input.Canceled;

    private SkillProfile? Skill => Inventory.GetSkillInSlot(Input.SlotType);

    public override bool PreValidate(out NetworkErrorType error)
    {
        error = NetworkErrorType.None;
        return Input.Canceled ? Inventory.CanUseSkill(Input.SlotType) : MayFire(ref error);
    }

    /// <summary>Checks a received input again when it runs, as a client may have sent several for a single burst.</summary>
    public override bool Validate(out NetworkErrorType error) => base.Validate(out error) && (!IsReceived || PreValidate(out error));

    public override void Fail() => Refuse();

    /// <summary>Lets those who watch the player see that the weapon recharges. Elsewhere, the burst spends its use.</summary>
    public override void PreExecute()
    {
        if (Side == InputSide.Observer && !Input.Canceled)
            Inventory.UseSkillInSlot(Input.SlotType, Tick);
    }

    public override void ExecuteLogic()
    {
        if (Skill is not { } skill)
            return;

        if (!Input.Canceled && !PlayerObject.GetComponent<AimShootController>().Exists())
            PlayerObject.AddComponent<AimShootController>().Setup(AimShootProperties.Of(skill.SkillData, Input.SlotType), Input, PlayerObject.GetComponent<GameInputController>()!);
        if (IsServer)
            Show(skill, changeWeapon: false);
    }

    public override void ExecutePosNotify()
    {
        if (Skill is not { } skill)
            return;

        Show(skill, changeWeapon: true);
        if (!Input.Canceled)
        {
            if (PlayerObject.GetComponent<IImmunity>() is { } immunity)
                immunity.CancelImmunity();
            if (PlayerObject.GetComponent<InvisibilityController>() is { } invisibility)
                invisibility.CancelInvisibility();
        }

        // During a burst, its player sees the direction of the shots.
        var burst = PlayerObject.GetComponent<AimShootController>();
        if (!Input.Canceled && burst is { ShotsEnded: false })
            return;

        if (burst.Exists())
            burst.Cancel();

        foreach (var hint in PlayerObject.Each<IHintWeapon>())
            hint.HideAllHints();
    }

    /// <summary>Whether the player has a use left to fire. Each burst needs one.</summary>
    private bool MayFire(ref NetworkErrorType error)
    {
        if ((Input.Buffered && !IsReceived) || Inventory.CanUseSkill(Input.SlotType))
            return true;

        error = NetworkErrorType.CantUse;
        return false;
    }

    private void Show(SkillProfile skill, bool changeWeapon)
    {
        foreach (var aimed in PlayerObject.GetComponents<IAimWeapon>())
        {
            if (changeWeapon)
                aimed.UpdateWeapon(Input.SlotType, skill, forceCreate: false);

            if (Input.Canceled)
            {
                aimed.StopAimRotation();
                aimed.UnlockWeaponChange();
            }
            else
            {
                aimed.UpdateAimRotation(skill, Input.Direction, isCancelling: false);
                aimed.LockWeaponChange();
            }
        }

        if (!Input.Canceled)
            Inventory.StartRoutine(WaitAndDisable(Inventory, (MillisecondsOf(skill, NetworkDataType.Duration) + MillisecondsOf(skill, NetworkDataType.StartDelay)) / 1000f));
    }

    private static IEnumerator<Wait> WaitAndDisable(GameInventoryController inventory, float duration)
    {
        yield return Wait.Seconds(duration);
        foreach (var aimed in inventory.GetComponents<IAimWeapon>())
        {
            aimed.StopAimRotation();
            aimed.UnlockWeaponChange();
        }
    }

    private static short MillisecondsOf(SkillProfile skill, NetworkDataType key) => skill.SkillData.Get<short>(key);
}
