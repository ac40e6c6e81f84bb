using System.Collections.Concurrent;

namespace Engine;

/// <summary>The entries of a bundle's assets. Each is created when something asks for it, on any thread.</summary>
internal sealed class AssetEntries(Bundle bundle, BundleIndex index)
{
    private readonly AssetEntry?[] _created = new AssetEntry?[index.All.Count];
    private readonly ConcurrentDictionary<string, AssetEntry[]> _byName = new(StringComparer.Ordinal);

    public BundleIndex Index => index;

    public IEnumerable<AssetEntry> All => index.All.Select(EntryOf);

    /// <summary>The entries that something has asked for. All other assets are neither loaded nor known to be broken.</summary>
    public IEnumerable<AssetEntry> Created => _created.OfType<AssetEntry>();

    public AssetEntry[] Find(string name)
    {
        if (_byName.TryGetValue(name, out var known))
            return known;

        var assets = index.Find(name);
        return assets.Length == 0 ? [] : _byName.GetOrAdd(name, Array.ConvertAll(assets, EntryOf));
    }

    /// <summary>Keeps the entries, and so the loaded assets, of an earlier list of the same bundle.</summary>
    public AssetEntries Keep(AssetEntries earlier)
    {
        var old = earlier.Created.ToDictionary(static entry => (entry.Name, entry.Path));
        foreach (var asset in index.All)
            _created[asset.Number] = old.GetValueOrDefault((asset.Name, asset.Path));

        return this;
    }

    private AssetEntry EntryOf(IndexedAsset asset)
    {
        ref var entry = ref _created[asset.Number];
        return entry ?? Interlocked.CompareExchange(ref entry, new AssetEntry(bundle, asset), null) ?? entry;
    }
}
