using Game.Match.Skills;

namespace Game.Match.Pools;

/// <summary>The number of renderers to create in advance for one look of dropped skills.</summary>
public sealed partial class DroppableRendererConfig
{
    [Field] public SkillCategory SkillCategory { get; set; }
    [Field] public SkillSubCategory SkillSubCategory { get; set; }

    /// <summary>Whether this is the look of the skill's unique form.</summary>
    [Field] public bool Unique { get; set; }

    [Field] public int Capacity { get; set; }
}
