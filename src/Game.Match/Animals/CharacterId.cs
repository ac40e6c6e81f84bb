namespace Game.Match.Animals;

/// <summary>One dressed character.</summary>
/// <param name="CharKey">The key of a character or of a creature that no player plays.</param>
/// <param name="SkinId">0 for the skin that everyone has.</param>
public sealed record CharacterId(string? CharKey, uint SkinId)
{
    /// <summary>None for whom no player plays.</summary>
    public CharacterEnum CharacterEnum => CharacterExtension.Find(CharKey);

    public static CharacterId Default(string charKey) => new(charKey, 0);

    public override string ToString() => $"CharKey {CharKey} SkinId {SkinId}";
}
