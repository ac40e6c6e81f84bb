using Game.Match.Animals;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Screens.Hud;

namespace Game.Screens.Tutorials;

/// <summary>Tells a player what his animal's special does when it would help him, until he has used it a few times.</summary>
public sealed partial class SpecialLesson : ControlLesson
{
    private SpecialCall _call = null!;

    /// <summary>He learns that of each animal for itself.</summary>
    public override string Subject => _call.Animal;

    public override string Message => Character.Exists() ? Localize(Character.ActiveDesc) : "";

    public override bool IsReadyToShow => _call.IsWorthKnowing && Character.Exists();

    private CharacterObject? Character => GameCore.Config.Find<CharactersConfigObject>()!.GetCharacterByKey(_call.Animal, 0);

    public override void Watch(GameplayView view)
    {
        _call = view.GetComponentInChildren<SpecialCall>(includeInactive: true)!;
        Control = _call.Slot;
    }
}

/// <summary>Reminds a badly hurt player that he has a med-kit.</summary>
public sealed partial class MedKitLesson : ControlLesson
{
    private MedKitCall _call = null!;

    public override string Subject => "MedKit";

    public override bool IsReadyToShow => _call.IsCalling;

    public override bool IsStillTrue => Inventory.GetAnySkillProfile(SkillCategory.MedKit) != null;

    public override void Watch(GameplayView view)
    {
        _call = view.GetComponentInChildren<MedKitCall>(includeInactive: true)!;
        Control = _call.Slot;
    }
}
