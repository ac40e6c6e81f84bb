using Engine.Ui;

namespace Game.Match.Skills;

/// <summary>Describes how screens show one parameter of skills.</summary>
public sealed partial class SkillAttributeMetadata
{
    [Field] public Sprite? Sprite { get; set; }
    [Field] public string LocalizationKey { get; set; } = "";
    [Field] public SkillAttributeUnit Unit { get; set; }

    /// <summary>Whether values are points of health. Screens show these higher for each level of the animal.</summary>
    [Field] public bool IsHealth { get; set; }
}
