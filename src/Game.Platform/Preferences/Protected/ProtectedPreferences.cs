using System.Security.Cryptography;
using System.Text.Json;
using Game.Platform.Logs;
using Game.Platform.Sound;
using Game.Platform.Texts;

namespace Game.Platform.Preferences;

/// <summary>Stores the credentials of the player's account: encrypted, in files that only the user can read. Its content is never logged.</summary>
public sealed class ProtectedPreferences : IRuntimeService
{
    private string _folder = "";
    private Dictionary<string, string> _values = [];

    /// <summary>The values that this program has written. Another instance of the game may write to the same file, and its values are kept.</summary>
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

    /// <summary>Stores a value. It is on the disk when the method returns.</summary>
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

    /// <summary>Deletes all values whose keys begin with the prefix.</summary>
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

    /// <returns>None if there is no file, or it cannot be decrypted.</returns>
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
            // Keeps the unreadable file, which the next save would overwrite.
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
