using Engine;
using Engine.Ui;

namespace Game.Match.Characters;

/// <summary>One line of a character's card.</summary>
public partial record struct CharacterModifier
{
    [Field] public Sprite? Sprite { get; set; }

    /// <summary>A skill's name, or "health", "ground_speed" or "water_speed".</summary>
    [Field] public string Name { get; set; }

    [Field] public int Value { get; set; }
}
