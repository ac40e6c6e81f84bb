using Engine.Ui;
using Game.Screens.Characters;

namespace Game.Screens.Chests;

/// <summary>Describes a new animal and its special: <c>&lt;OpenChestViewNewCharacterInfo character="{Newcomer}"/&gt;</c>.</summary>
public sealed partial class OpenChestViewNewCharacterInfo : UiBehaviour
{
    [Bind] public partial ShownCharacter? Character { get; set; }

    [Bind] public CharacterSkill? Special => Character?.Skills.FirstOrDefault(static skill => skill.IsActive);
}
