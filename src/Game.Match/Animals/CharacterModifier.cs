using Engine.Ui;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>One line of a character's card.</summary>
public partial record struct CharacterModifier
{
    [Field] public Sprite? Sprite { get; set; }

    /// <summary>A skill's name, or "health", "ground_speed" or "water_speed".</summary>
    [Field] public string Name { get; set; }

    [Field] public int Value { get; set; }
}
