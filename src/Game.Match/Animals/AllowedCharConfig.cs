using Protos;

namespace Game.Match.Animals;

/// <summary>An animal that the server allows players to use, with its skins.</summary>
public readonly record struct AllowedCharConfig(string CharId, uint[] SkinIds)
{
    public AllowedCharConfig(ConfigCharacter character)
        : this(character.Id, [.. character.Skins.Select(static skin => skin.Id)])
    {
    }
}
