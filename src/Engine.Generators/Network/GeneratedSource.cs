namespace Engine.Generators.Network;

/// <summary>A finished file; plain texts, so that unchanged types cost nothing at the next build.</summary>
internal sealed record GeneratedSource(string FileName, string Text);
