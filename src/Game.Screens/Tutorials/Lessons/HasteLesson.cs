using Game.Match.Skills;
using Game.Screens.Hud;

namespace Game.Screens.Tutorials;

/// <summary>Tells a player why a shot misses with a weapon that hits better the longer it is aimed.</summary>
public sealed partial class HasteLesson : ControlLesson
{
    /// <summary>After that the player does not connect it with his shot.</summary>
    private const float SecondsToRemember = 1;

    private double _shotUntil;
    private string _subject = "";

    /// <summary>He learns that of each of his weapons for itself.</summary>
    public override string Subject => _subject;

    public override bool IsReadyToShow => Runtime.Current.Time.Now < _shotUntil;

    public override void Watch(GameplayView view)
    {
        foreach (var weapon in view.GetComponentsInChildren<WeaponControl>(includeInactive: true))
            weapon.Shot += seconds => Judge(weapon, seconds);
    }

    private void Judge(WeaponControl weapon, double seconds)
    {
        if (seconds < SkillAimTypeExtension.ShortestAim && Inventory.GetSkillInSlot(weapon.Slot)?.SkillAimType.WantsPatience() == true)
            (Control, _subject, _shotUntil) = (weapon.GetComponent<SkillSlotView>(), $"Haste{weapon.Slot}", Runtime.Current.Time.Now + SecondsToRemember);
    }
}
