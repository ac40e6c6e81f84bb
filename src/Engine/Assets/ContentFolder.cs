using System.Diagnostics.CodeAnalysis;

namespace Engine;

/// <summary>Finds the program's content folder, both in an installed program and in the source tree.</summary>
public static class ContentFolder
{
    /// <summary>Searches for a folder or packed file in the working folder, then upwards from the program's folder.</summary>
    public static bool TryFind(string name, [NotNullWhen(true)] out string? path)
    {
        path = Path.GetFullPath(name);
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); !Path.Exists(path) && folder != null; folder = folder.Parent)
            path = Path.Combine(folder.FullName, name);

        path = Path.Exists(path) ? path : null;
        return path != null;
    }

    public static string Find(string name = "content") => TryFind(name, out var path)
        ? path
        : throw new DirectoryNotFoundException($"There is no \"{name}\" in {Environment.CurrentDirectory}, nor above {AppContext.BaseDirectory}.");
}
