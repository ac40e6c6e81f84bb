using System.Collections.Concurrent;

namespace Engine;

public sealed partial class AssetDatabase
{
    private readonly ConcurrentDictionary<(Bundle Bundle, string Path), bool> _changed = new();
    private readonly List<FileSystemWatcher> _watchers = [];
    private long _lastChange;

    /// <summary>Raised after an asset took over the new content of its file.</summary>
    /// <remarks>Templates and data assets stay the same objects; assets from loaders, such as models, are replaced by new objects.</remarks>
    public event Action<EngineObject>? Reloaded;

    /// <summary>Watches the folder of a bundle and reloads changed files while the program runs.</summary>
    public void Watch(Bundle bundle)
    {
        if (!Directory.Exists(bundle.Location))
            return;

        var watcher = new FileSystemWatcher(bundle.Location) { IncludeSubdirectories = true };
        watcher.Changed += (_, change) => Note(bundle, change.FullPath);
        watcher.Created += (_, change) => Note(bundle, change.FullPath);
        watcher.Deleted += (_, change) => Note(bundle, change.FullPath);
        watcher.Renamed += (_, change) => Note(bundle, change.FullPath);
        try
        {
            watcher.EnableRaisingEvents = true;
        }
        catch (IOException exception)
        {
            watcher.Dispose();
            Log.Warning($"Changes of content are not followed: {exception.Message}");
            return;
        }

        if (_watchers.Count == 0)
            _runtime.Loop.On(FramePhase.Messages, ReloadChanged);

        _watchers.Add(watcher);
    }

    /// <summary>
    /// Reads a file again, and all files that copied from it. A broken file leaves the loaded asset as it was and logs its problems.
    /// </summary>
    public void Reload(Bundle bundle, string path) => Reload(bundle, path, []);

    private void Reload(Bundle bundle, string path, HashSet<(Bundle Bundle, string Path)> done)
    {
        if (!done.Add((bundle, path)))
            return;

        var outdated = new HashSet<AssetEntry>();
        bundle.RefreshIndex();
        foreach (var entry in bundle.EntriesOf(path))
        {
            entry.Problems = [];
            entry.Prepared = null;
            var loaded = entry.Asset;
            if (!loaded.Exists() && !bundle.IsWhollyLoaded(path))
                continue;

            entry.Asset = null;
            var fresh = Load(entry);
            if (!fresh.Exists())
            {
                entry.Asset = loaded;
                continue;
            }

            if (loaded.Exists() && loaded.GetType() == fresh.GetType() && (loaded is SceneObject || ContentTypes.Of(loaded.GetType()) != null))
            {
                entry.Asset = loaded;
                Guard.Run(() => TakeOver(loaded, fresh));
                Guard.Run(() => Announce(loaded));
            }

            Reloaded?.Invoke(entry.Asset!);
            // Users of the asset see its changes, but not when it was replaced by a new object, nor in copies that they made of a template.
            if (loaded is SceneObject || entry.Asset != loaded)
                outdated.UnionWith(entry.Users);
        }

        foreach (var user in outdated)
            Reload(user.Bundle, user.Path, done);
    }

    private static void TakeOver(EngineObject loaded, EngineObject fresh)
    {
        if (loaded is SceneObject template)
        {
            template.TakeOver((SceneObject)fresh);
            return;
        }

        var copy = new CopyContext();
        copy.Pair(fresh, loaded);
        loaded.CopyFields(fresh, copy);
    }

    private void Note(Bundle bundle, string fullPath)
    {
        _changed[(bundle, Path.GetRelativePath(bundle.Location, fullPath).Replace('\\', '/'))] = true;
        Interlocked.Exchange(ref _lastChange, Environment.TickCount64);
    }

    /// <summary>Reloads changed files a moment after the last change, because editors write a file in several steps.</summary>
    private void ReloadChanged()
    {
        if (_changed.IsEmpty || Environment.TickCount64 - Interlocked.Read(ref _lastChange) < 100)
            return;

        foreach (var (file, _) in _changed.ToArray())
        {
            _changed.TryRemove(file, out _);
            if (file.Bundle.IsOpen)
                Reload(file.Bundle, file.Path);
        }
    }

    private void StopWatching()
    {
        foreach (var watcher in _watchers)
            watcher.Dispose();

        _watchers.Clear();
    }
}
