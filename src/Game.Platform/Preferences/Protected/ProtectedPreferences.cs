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

    /// <summary>The key and the content once more: a player who loses either would lose all accounts.</summary>
    private string CopyPath => Path.Combine(_folder, "protected.copy");

    void IRuntimeService.Attach(Runtime runtime)
    {
        _folder = runtime.Options.PersistentFolder;
        try
        {
            // Throws if the folder belongs to another user. Its files would seem to be missing.
            if (Directory.Exists(_folder))
                Directory.GetFiles(_folder);

            _written = Read() ?? [];
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            LogUtils.LogError($"The accounts on this device cannot be opened for now: {exception.Message}");
            IsClosed = true;
        }

        _values = new Dictionary<string, string>(_written);
        if (_values.Count > 0 && !(File.Exists(ContentPath) && File.Exists(CopyPath)))
            Save();
    }

    /// <summary>Whether the files could not be read at the start. They are then left as they are, because the accounts in them may be intact.</summary>
    public bool IsClosed { get; private set; }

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
        if (IsClosed)
            return;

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

        var key = ReadOrCreateKey();
        var content = SealedBox.Close(JsonSerializer.SerializeToUtf8Bytes(_values), key);
        AtomicFile.Write(ContentPath, file => file.Write(content), isPrivate: true);
        AtomicFile.Write(CopyPath, file => file.Write([.. key, .. content]), isPrivate: true);
        _written = new Dictionary<string, string>(_values);
    }

    /// <returns>None if there are no files, or all are damaged.</returns>
    /// <exception cref="IOException">The files cannot be read at present.</exception>
    /// <exception cref="UnauthorizedAccessException">The files belong to another user.</exception>
    private Dictionary<string, string>? Read()
    {
        try
        {
            if (Read(ContentPath, () => (AtomicFile.Read(ContentPath), AtomicFile.Read(KeyPath))) is { } values)
                return values;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            if (ReadCopy() is { } copied)
                return copied;

            throw;
        }

        return ReadCopy();
    }

    private Dictionary<string, string>? ReadCopy() => Read(CopyPath, () =>
    {
        var copy = AtomicFile.Read(CopyPath);
        var start = Math.Min(copy.Length, SealedBox.KeyLength);
        return (copy[start..], copy[..start]);
    });

    /// <returns>None if there is no file, or it cannot be decrypted.</returns>
    private static Dictionary<string, string>? Read(string path, Func<(byte[] Content, byte[] Key)> read)
    {
        if (!File.Exists(path))
            return null;

        try
        {
            var (content, key) = read();
            return JsonText.Read<Dictionary<string, string>>(SealedBox.Open(content, key));
        }
        catch (Exception exception) when (exception is FileNotFoundException or CryptographicException or JsonException)
        {
            LogUtils.LogError($"{path} is damaged: {exception.GetType().Name}");
            // Keeps the damaged file, which the next save would overwrite.
            Guard.Run(() => File.Move(path, path + ".unreadable", overwrite: true));
            return null;
        }
    }

    private byte[] ReadOrCreateKey()
    {
        // Without the content, a damaged key may be the reason.
        if (File.Exists(ContentPath) && File.Exists(KeyPath) && AtomicFile.Read(KeyPath) is { Length: SealedBox.KeyLength } known)
            return known;

        var key = RandomNumberGenerator.GetBytes(SealedBox.KeyLength);
        AtomicFile.Write(KeyPath, file => file.Write(key), isPrivate: true);
        return key;
    }
}
