namespace Game.Match.Characters;

/// <summary>A character that the server lets players choose, with its skins.</summary>
public readonly record struct AllowedCharConfig(string CharId, uint[] SkinIds);
