using Game.Match.Skills;
using Game.Screens.Hud;

namespace Game.Screens.Tutorials;

/// <summary>Explains why a shot has missed, for weapons that get more precise the longer the player aims.</summary>
public sealed partial class HasteLesson : ControlLesson
{
    /// <summary>Seconds after the shot in which the lesson may start. Later the player would not connect it with the shot.</summary>
    private const float SecondsToRemember = 1;

    private double _shotUntil;
    private string _subject = "";

    /// <summary>The weapon's slot: it is learnt separately for each.</summary>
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
