namespace Game.Match.Animals;

/// <summary>An animal with one of its skins.</summary>
/// <param name="CharKey">Key of the animal or creature.</param>
/// <param name="SkinId">Number of the skin; 0 for the default skin.</param>
public sealed record CharacterId(string? CharKey, uint SkinId)
{
    /// <summary>The playable animal; None for other creatures.</summary>
    public CharacterEnum CharacterEnum => CharacterExtension.Find(CharKey);

    public static CharacterId Default(string charKey) => new(charKey, 0);

    public override string ToString() => $"CharKey {CharKey} SkinId {SkinId}";
}
