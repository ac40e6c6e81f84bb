/*
 * Looks up a character by key and skin and prefers the model of that skin. Failing that, it loads
 * a model by the name of the matching NPC or, if there is none, of the character.
 */
using Engine.Sculpting;
using Game.Match.Simulation;

namespace Game.Match.Animals;

/// <summary>Finds the model and settings of an animal or creature in a match.</summary>
internal static partial class AnimalLook
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    /// <summary>
    /// Either half can be null: a character without a skin model is still returned, with the model
    /// loaded by name.
    /// </summary>
    public static (CharacterObject? Character, Model? Model) Find(string? key, uint skin)
    {
        var characters = GameCore.Config.Find<CharactersConfigObject>();
        var character = key != null && characters.Exists() ? characters.GetCharacter(new CharacterId(key, skin)) : null;
        if (character.Exists() && character.Skin.Model.Exists())
            return (character, character.Skin.Model);

        var name = NpcExtension.FindNpc(key, skin)?.ToString() ?? CharacterExtension.CharIdToCharacterEnum(key).ToString();
        return (character, Assets.Load<Model>(name));
    }
}
