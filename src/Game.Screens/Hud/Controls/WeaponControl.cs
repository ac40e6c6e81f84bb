using System.Numerics;
using Engine.Input;
using Game.Match.Drops;
using Game.Match.Flow;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Preferences;

namespace Game.Screens.Hud;

/// <summary>Shoots with the weapon in a slot. A shot that comes a little early waits until the weapon is ready.</summary>
public sealed partial class WeaponControl : SkillControl
{
    [Dependency] private partial InputState Devices { get; }

    private const int BufferMargin = 4;

    /// <summary>Who has played so many matches, or was told so often in one, knows it.</summary>
    private const int MatchesToLearn = 10, MostWords = 3;

    private const float SecondsToLearn = 3;
    private const string Exchange = "Exchange";

    /// <summary>So long after a weapon was replaced, the old one may still come to lie at the player's feet.</summary>
    private const float SecondsToFall = 1.5f;

    /// <summary>Whoever runs across a weapon faster than that has no time to read what he could do with it.</summary>
    private const float SecondsToStay = 0.3f;

    private SkillProfile? _weapon;
    private double _replacedUntil;
    private float _secondsOffered;
    private double _pressedAt;
    private int _words;

    /// <summary>In the very first match the lion explains enough.</summary>
    private static bool IsLearning =>
        PlayerPreferences.NumberOfMatchesPlayed < MatchesToLearn && !GameCore.Instance!.RefereeHolder.MatchType.IsOnboardingMatch();

    /// <summary>A beginner reads once in each match what the small button at the weapon does.</summary>
    protected override void Update()
    {
        base.Update();
        if (!Inventory.Exists() || !IsLearning)
            return;

        _secondsOffered = HasFoundWeapon(Inventory) ? _secondsOffered + Runtime.Current.Time.Delta : 0;
        if (_secondsOffered < SecondsToStay || GetComponentInParent<GameplayView>() is not { Refusal: var note } || !note.HasToLearn(Exchange, MatchesToLearn))
            return;

        var key = ExchangeKey.NameOn(Devices);
        var text = key == null ? Localize("gameplay_message_exchange") : Localize("gameplay_message_exchange_key", key);
        note.Show(View.RectTransform, text, SecondsToLearn, () => View.IsExchangeOffered, Exchange);
    }

    protected override void Press(GameInventoryController? inventory) => _pressedAt = Runtime.Current.Time.Now;

    /// <summary>What is still aimed when the stick comes to rest was taken away.</summary>
    protected override void LetGo(GameInventoryController? inventory)
    {
        if (IsAiming && inventory.Exists())
            Input.FireWeapon(Direction, Slot, isCancelled: true);

        IsAiming = false;
    }

    protected override void Hold(GameInventoryController inventory)
    {
        var canAim = inventory.CanAimSkill(Slot);
        if (!Joystick.IsDragging || Direction == Vector2.Zero || !canAim)
        {
            if (!canAim)
                StopAiming(Joystick.IsCancelling());

            return;
        }

        IsAiming = true;
        Input.AimWeapon(Direction, Slot, Joystick.IsCancelling());
    }

    protected override void Tap(GameInventoryController inventory)
    {
        if (inventory.CanUseSkill(Slot))
        {
            ExplainHaste(inventory);
            Input.AutoAimInput(Slot);
        }
        else if (MayWait(inventory))
            Input.BufferInput(inventory.RemainingTimeToUseSkill(Slot) + BufferMargin, Input.Behaviour!.GetAutoAimDirection(Slot), Slot, canceled: false);
        else
            RefuseShot(inventory);
    }

    protected override void Release(GameInventoryController inventory, Vector2 direction, bool isCancelled)
    {
        isCancelled &= inventory.GetSkillInSlot(Slot) is { CanCancelHintOnJoystickCenter: true };
        if (!inventory.CanUseSkill(Slot))
        {
            if (isCancelled || !MayWait(inventory))
                StopAiming(isCancelled);
            else
                Input.BufferInput(inventory.RemainingTimeToUseSkill(Slot), direction, Slot, canceled: false);

            if (!isCancelled && !MayWait(inventory))
                RefuseShot(inventory);
        }
        else
        {
            if (!isCancelled)
                ExplainHaste(inventory);

            Input.FireWeapon(direction, Slot, isCancelled);
        }

        IsAiming = false;
    }

    /// <summary>Tells a beginner why shots of a weapon miss that hits better the longer it is aimed.</summary>
    private void ExplainHaste(GameInventoryController inventory)
    {
        if (Runtime.Current.Time.Now - _pressedAt >= SkillAimTypeExtension.ShortestAim || _words >= MostWords || !IsLearning
            || inventory.GetSkillInSlot(Slot)?.SkillAimType.WantsPatience() != true)
            return;

        _words++;
        Tell("gameplay_message_hold");
    }

    /// <summary>There is another weapon to swap with, and not just the one that the present one has replaced.</summary>
    private bool HasFoundWeapon(GameInventoryController inventory)
    {
        var (now, before) = (Runtime.Current.Time.Now, _weapon);
        _weapon = inventory.GetSkillInSlot(Slot);
        if ((before != null && before != _weapon) || (View.IsExchangeOffered && now < _replacedUntil))
            _replacedUntil = now + SecondsToFall;

        return View.IsExchangeOffered && now >= _replacedUntil;
    }

    /// <summary>The weapon is ready so soon that the shot is kept until then.</summary>
    private bool MayWait(GameInventoryController inventory) => inventory.CanAimSkill(Slot) && inventory.RemainingTimeToUseSkill(Slot) > 0;

    private void RefuseShot(GameInventoryController inventory)
    {
        if (!inventory.HasSkillInSlot(Slot))
            Refuse("gameplay_message_no_weapon", () => !inventory.HasSkillInSlot(Slot));
        else
            RefuseNow(inventory);
    }

    private void StopAiming(bool isCancelled)
    {
        if (!IsAiming)
            return;

        IsAiming = false;
        Input.AddStopAimingInput(Slot, isCancelled);
    }
}
