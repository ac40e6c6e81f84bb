namespace Engine;

/// <summary>Finds the program's content, whether it was installed or runs from its source tree.</summary>
public static class ContentFolder
{
    /// <summary>Looks for a folder or packed file in the working folder, then upwards from the program.</summary>
    public static string Find(string name = "content")
    {
        if (Path.Exists(name))
            return Path.GetFullPath(name);

        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder != null; folder = folder.Parent)
        {
            var path = Path.Combine(folder.FullName, name);
            if (Path.Exists(path))
                return path;
        }

        throw new DirectoryNotFoundException($"There is no \"{name}\" in {Environment.CurrentDirectory}, nor above {AppContext.BaseDirectory}.");
    }
}
