using Engine.Ui;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>One row of values on an animal's card.</summary>
public partial record struct CharacterModifier
{
    [Field] public Sprite? Sprite { get; set; }

    /// <summary>Name of a skill, or "health", "ground_speed" or "water_speed".</summary>
    [Field] public string Name { get; set; }

    [Field] public int Value { get; set; }
}
