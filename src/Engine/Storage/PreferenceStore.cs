using System.Collections.Immutable;
using System.Text.Json;

namespace Engine;

/// <summary>Small persistent values by key: integers, floats and texts.</summary>
/// <remarks>
/// Changes apply at once, also in bindings. They are written to disk at the next <see cref="Save"/>, when the program pauses, and when
/// it ends. Only changed values are written, because another running game may have changed others.
/// </remarks>
public sealed class PreferenceStore : IRuntimeService, IDisposable
{
    private const string FileName = "preferences.json";

    private static readonly ImmutableSortedDictionary<string, object> Nothing = ImmutableSortedDictionary.Create<string, object>(StringComparer.Ordinal);

    private readonly Changes _changes = new();
    private ImmutableSortedDictionary<string, object> _values = Nothing;
    private string _path = "";
    private volatile bool _isChanged;
    private ImmutableSortedDictionary<string, object>? _waiting;

    /// <summary>The values as this program last read or wrote them.</summary>
    private ImmutableSortedDictionary<string, object> _written = Nothing;

    private Task _writing = Task.CompletedTask;

    void IRuntimeService.Attach(Runtime runtime)
    {
        _path = Path.Combine(runtime.Options.PersistentFolder, FileName);
        runtime.Leaving += SaveAndWait;
        _values = _written = Read() ?? Nothing;
    }

    public IEnumerable<string> Keys => _values.Keys;

    public int GetInt(string key, int fallback = 0) => Find(key) is int value ? value : fallback;
    public float GetFloat(string key, float fallback = 0) => Find(key) is float value ? value : fallback;
    public string GetString(string key, string fallback = "") => Find(key) as string ?? fallback;

    public void SetInt(string key, int value) => Set(key, value);
    public void SetFloat(string key, float value) => Set(key, float.IsFinite(value) ? value : throw new ArgumentOutOfRangeException(nameof(value)));
    public void SetString(string key, string value) => Set(key, value);

    public bool Has(string key) => Find(key) != null;

    public void Delete(string key)
    {
        if (!_values.ContainsKey(key))
            return;

        _values = _values.Remove(key);
        Note();
    }

    public void DeleteAll(Func<string, bool> isOver)
    {
        var rest = _values.RemoveRange(_values.Keys.Where(isOver).ToArray());
        if (rest == _values)
            return;

        _values = rest;
        Note();
    }

    /// <summary>Moves values to other keys.</summary>
    /// <param name="rename">Gives the new key; null for values that keep their key.</param>
    public void Rename(Func<string, string?> rename)
    {
        var values = _values.ToBuilder();
        foreach (var (key, value) in _values)
        {
            if (rename(key) is not { } next)
                continue;

            values.Remove(key);
            values[next] = value;
        }

        if (values.ToImmutable() is var renamed && renamed == _values)
            return;

        _values = renamed;
        Note();
    }

    /// <summary>Writes changed values to disk in the background.</summary>
    public void Save()
    {
        if (!_isChanged)
            return;

        _isChanged = false;
        var isFirst = Interlocked.Exchange(ref _waiting, _values) == null;
        if (isFirst)
            _writing = _writing.ContinueWith(_ => WriteWaiting(), TaskScheduler.Default);
    }

    public void Dispose() => SaveAndWait();

    private void SaveAndWait()
    {
        Save();
        _writing.Wait();
    }

    /// <summary>Writes the latest values; several saves in a row thus cause only one write.</summary>
    private void WriteWaiting()
    {
        var values = Interlocked.Exchange(ref _waiting, null)!;
        try
        {
            SharedFile.Change(_path, () =>
            {
                var content = Serialize(Read() is { } found ? Merge(values, found) : values);
                AtomicFile.Write(_path, stream => stream.Write(content));
            });
            _written = values;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            _isChanged = true;
            UnsavedFiles.Tell("The preferences", _path, exception);
        }
    }

    private ImmutableSortedDictionary<string, object> Merge(ImmutableSortedDictionary<string, object> values, ImmutableSortedDictionary<string, object> found)
    {
        var merged = found.ToBuilder();
        SharedFile.Merge(_written, values, merged);
        return merged.ToImmutable();
    }

    private void Set(string key, object value)
    {
        if (_values.TryGetValue(key, out var old) && old.Equals(value))
            return;

        _values = _values.SetItem(key, value);
        Note();
    }

    private object? Find(string key)
    {
        _changes.Read();
        return _values.GetValueOrDefault(key);
    }

    private void Note()
    {
        _isChanged = true;
        _changes.Raise();
    }

    /// <summary>Floats are written with a decimal point or an exponent, to distinguish them from integers.</summary>
    private static byte[] Serialize(ImmutableSortedDictionary<string, object> values)
    {
        using var stream = new MemoryStream();
        using var writer = new Utf8JsonWriter(stream, new JsonWriterOptions { Indented = true });
        writer.WriteStartObject();
        foreach (var (key, value) in values)
        {
            writer.WritePropertyName(key);
            if (value is int number)
                writer.WriteNumberValue(number);
            else if (value is float real)
                writer.WriteRawValue(RealText(real));
            else
                writer.WriteStringValue((string)value);
        }

        writer.WriteEndObject();
        writer.Flush();
        return stream.ToArray();
    }

    private static string RealText(float value)
    {
        var text = value.ToString("R", System.Globalization.CultureInfo.InvariantCulture);
        return text.AsSpan().ContainsAny('.', 'E') ? text : text + ".0";
    }

    /// <returns>Null when the file is missing or unreadable.</returns>
    private ImmutableSortedDictionary<string, object>? Read()
    {
        if (!File.Exists(_path))
            return null;

        try
        {
            using var document = JsonDocument.Parse(AtomicFile.Read(_path));
            var values = Nothing.ToBuilder();
            foreach (var property in document.RootElement.EnumerateObject())
                values[property.Name] = Read(property.Value);

            return values.ToImmutable();
        }
        catch (Exception exception) when (exception is JsonException or IOException or UnauthorizedAccessException or InvalidOperationException or FormatException)
        {
            Log.Warning($"The preferences are unreadable and start afresh: {exception.Message}");

            // The unreadable file is kept, because the next save would overwrite values that may still be rescued.
            Guard.Run(() => File.Move(_path, _path + ".unreadable", overwrite: true));
            return null;
        }
    }

    private static object Read(JsonElement value) => value.ValueKind switch
    {
        JsonValueKind.String => value.GetString()!,
        JsonValueKind.Number when value.TryGetInt32(out var number) && !value.GetRawText().AsSpan().ContainsAny('.', 'E') => number,
        JsonValueKind.Number => value.GetSingle(),
        JsonValueKind.True => 1, // Accepted for files that were edited by hand.
        JsonValueKind.False => 0,
        _ => throw new FormatException($"{value.ValueKind} is no preference."),
    };
}
