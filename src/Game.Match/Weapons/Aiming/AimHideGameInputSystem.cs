using Game.Match.Input;
using Game.Match.Skills;
using Game.Platform.Objects;

namespace Game.Match.Weapons;

/// <summary>Lets a character look ahead again after its player aimed.</summary>
public abstract class AimHideGameInputSystem<TInput> : GameInputSystem<TInput> where TInput : struct, IGameInput<TInput>
{
    public override bool RunOnClientExecutor => true;

    /// <summary>Whoever misses one sees the player look there until his next aim ends.</summary>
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

    /// <summary>The player thought better of it.</summary>
    protected void Cancel(SkillProfile skill)
    {
        foreach (var aimed in PlayerObject.GetComponents<IAimWeapon>())
            aimed.DraggedAimToCenter(skill);
    }
}

/// <summary>Ends the aim of a weapon.</summary>
[CarriesOut(InputType.AimHide)]
public sealed class AimHideGameInputSystem : AimHideGameInputSystem<AimHideGameInput>;
