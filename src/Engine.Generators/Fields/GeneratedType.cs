namespace Engine.Generators.Fields;

/// <summary>The generated code of one content type. It holds only text, so that unchanged types are cached between builds.</summary>
internal sealed record GeneratedType(string FileName, string Source, string? ShortName, string? ElementName, string FullName, string Code);
