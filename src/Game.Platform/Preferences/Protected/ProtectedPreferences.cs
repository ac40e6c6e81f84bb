using System.Security.Cryptography;
using System.Text.Json;
using Game.Platform.Logs;
using Game.Platform.Sound;
using Game.Platform.Texts;

namespace Game.Platform.Preferences;

/// <summary>Keeps what opens the player's account: encrypted, and in files that only he can read. Nothing of it is ever logged.</summary>
public sealed class ProtectedPreferences : IRuntimeService
{
    private string _folder = "";
    private Dictionary<string, string> _values = [];

    /// <summary>What the file has had of this program. Another game may be open, and keeps its own.</summary>
    private Dictionary<string, string> _written = [];

    private string ContentPath => Path.Combine(_folder, "protected.dat");
    private string KeyPath => Path.Combine(_folder, "protected.key");

    void IRuntimeService.Attach(Runtime runtime)
    {
        _folder = runtime.Options.PersistentFolder;
        _written = Read() ?? [];
        _values = new Dictionary<string, string>(_written);
    }

    /// <summary>The oldest first.</summary>
    public IEnumerable<string> Keys => _values.Keys;

    public string GetString(string key, string fallback = "") => _values.GetValueOrDefault(key, fallback);

    /// <summary>Keeps a value; it is on the disk when this returns.</summary>
    public void SetString(string key, string value)
    {
        if (_values.TryGetValue(key, out var old) && old == value)
            return;

        _values[key] = value;
        Save();
    }

    public void Delete(string key)
    {
        if (_values.Remove(key))
            Save();
    }

    /// <summary>Deletes every value whose key begins like this.</summary>
    public void DeleteAll(string prefix)
    {
        foreach (var key in _values.Keys.Where(key => key.StartsWith(prefix, StringComparison.Ordinal)).ToArray())
            _values.Remove(key);

        Save();
    }

    private void Save()
    {
        try
        {
            SharedFile.Change(ContentPath, Write);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            UnsavedFiles.Tell("The protected preferences", ContentPath, exception);
        }
    }

    private void Write()
    {
        if (Read() is { } found)
        {
            var merged = new Dictionary<string, string>(found);
            SharedFile.Merge(_written, _values, merged);
            (_written, _values) = (found, merged);
        }

        var content = SealedBox.Close(JsonSerializer.SerializeToUtf8Bytes(_values), ReadOrCreateKey());
        AtomicFile.Write(ContentPath, file => file.Write(content), isPrivate: true);
        _written = new Dictionary<string, string>(_values);
    }

    /// <returns>None where there is no file, or one that nobody can open.</returns>
    private Dictionary<string, string>? Read()
    {
        if (!File.Exists(ContentPath))
            return null;

        try
        {
            return JsonText.Read<Dictionary<string, string>>(SealedBox.Open(AtomicFile.Read(ContentPath), AtomicFile.Read(KeyPath)));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or CryptographicException or JsonException)
        {
            LogUtils.LogError($"The protected preferences cannot be opened and start afresh: {exception.GetType().Name}");
            // The next save must not wipe out what may still be rescued.
            Guard.Run(() => File.Move(ContentPath, ContentPath + ".unreadable", overwrite: true));
            return null;
        }
    }

    private byte[] ReadOrCreateKey()
    {
        if (File.Exists(KeyPath) && AtomicFile.Read(KeyPath) is { Length: SealedBox.KeyLength } known)
            return known;

        var key = RandomNumberGenerator.GetBytes(SealedBox.KeyLength);
        AtomicFile.Write(KeyPath, file => file.Write(key), isPrivate: true);
        return key;
    }
}
