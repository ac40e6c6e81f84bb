namespace Engine.Generators.Fields;

/// <summary>One element or file extension, and the class that takes care of it.</summary>
internal sealed record GeneratedLoader(string Key, string Code);
