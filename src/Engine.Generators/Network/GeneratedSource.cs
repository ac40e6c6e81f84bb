namespace Engine.Generators.Network;

/// <summary>A generated file. It holds only text, so that unchanged types are cached between builds.</summary>
internal sealed record GeneratedSource(string FileName, string Text);
