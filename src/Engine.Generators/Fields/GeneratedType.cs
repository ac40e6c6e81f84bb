namespace Engine.Generators.Fields;

/// <summary>The finished code of one content type; plain texts, so that unchanged types cost nothing at the next build.</summary>
internal sealed record GeneratedType(string FileName, string Source, string? ShortName, string? ElementName, string FullName, string Code);
