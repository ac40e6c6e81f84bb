using Game.Match.Input;
using Game.Match.Skills;
using Game.Platform.Objects;

namespace Game.Match.Weapons;

/// <summary>Ends the aim of a character, which then looks ahead again.</summary>
public abstract class AimHideGameInputSystem<TInput> : GameInputSystem<TInput> where TInput : struct, IGameInput<TInput>
{
    public override bool RunOnClientExecutor => true;

    /// <summary>Every input is relayed. A client that misses it would show the character aiming until the end of the next aim.</summary>
    public override bool IsRelayThrottled => false;

    public override void ExecuteLogic()
    {
        if (IsServer)
            StopAimRotation();
    }

    public override void ExecutePosNotify()
    {
        StopAimRotation();
        HideHints();
    }

    protected void HideHints()
    {
        if (!Inventory.IsLocalPlayer)
            return;

        foreach (var hint in PlayerObject.Each<IHintWeapon>())
            hint.HideAllHints();
    }

    protected void StopAimRotation()
    {
        foreach (var aimed in PlayerObject.GetComponents<IAimWeapon>())
            aimed.StopAimRotation();
    }

    /// <summary>Notifies the components that the player has cancelled the aim.</summary>
    protected void Cancel(SkillProfile skill)
    {
        foreach (var aimed in PlayerObject.GetComponents<IAimWeapon>())
            aimed.DraggedAimToCenter(skill);
    }
}

/// <summary>Ends the aim of a weapon.</summary>
[CarriesOut(InputType.AimHide)]
public sealed class AimHideGameInputSystem : AimHideGameInputSystem<AimHideGameInput>;
