using System.Text;
using Game.Match.Animals;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Screens.Hud;

namespace Game.Screens.Tutorials;

/// <summary>Explains the animal's special at a moment when it would help, until the player has used it a few times.</summary>
public sealed partial class SpecialLesson : ControlLesson
{
    /// <summary>Reading speed in bytes of UTF-8. A Chinese character has three, and takes about as long to read as three letters.</summary>
    private const float BytesPerSecond = 18;

    private SpecialCall _call = null!;

    /// <summary>The animal: each one's special is learnt separately.</summary>
    public override string Subject => _call.Animal;

    public override string Message => Character.Exists() ? Localize(Character.ActiveDesc) : "";

    /// <summary>Some specials need twice as many words as others.</summary>
    public override float Seconds => MathF.Max(base.Seconds, Encoding.UTF8.GetByteCount(Message) / BytesPerSecond);

    public override bool IsReadyToShow => _call.IsWorthKnowing && Character.Exists();

    private CharacterObject? Character => GameCore.Config.Find<CharactersConfigObject>()!.GetCharacterByKey(_call.Animal, 0);

    public override void Watch(GameplayView view)
    {
        _call = view.GetComponentInChildren<SpecialCall>(includeInactive: true)!;
        Control = _call.Slot;
    }
}

/// <summary>Reminds a badly hurt player of the med-kit.</summary>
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
