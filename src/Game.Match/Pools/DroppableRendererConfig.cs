using Game.Match.Skills;

namespace Game.Match.Pools;

/// <summary>How many dropped skills of one look are made in advance.</summary>
public sealed partial class DroppableRendererConfig
{
    [Field] public SkillCategory SkillCategory { get; set; }
    [Field] public SkillSubCategory SkillSubCategory { get; set; }

    /// <summary>Meant is the look of the one unique weapon of the kind.</summary>
    [Field] public bool Unique { get; set; }

    [Field] public int Capacity { get; set; }
}
