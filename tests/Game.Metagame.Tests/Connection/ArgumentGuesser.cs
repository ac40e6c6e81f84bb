using System.Collections;
using Game.Account.Routes;
using Google.Protobuf;
using Google.Protobuf.Reflection;

namespace Game.Metagame.Tests.Connection;

/// <summary>Guesses arguments for requests, so that tests need no list of them: ids from the accounts and the configuration, and extreme numbers.</summary>
/// <remarks>Arguments similar to those that the server has accepted are more frequent.</remarks>
internal sealed class ArgumentGuesser(Random random, IEnumerable<IMessage> config)
{
    /// <summary>The most names of a message and of the messages inside it.</summary>
    private const int MostNames = 100;

    private const int LongestName = 100;
    private const int LengthOfSpam = 3000;
    private const int MostDepth = 2;

    private static readonly long[] ExtremeNumbers = [0, 1, 2, 3, 4, 5, 10, 60, 1000, -1, -5, int.MinValue, int.MaxValue, int.MaxValue / 3 + 1, int.MaxValue / 10 + 1];

    private readonly ILookup<string, Entry> _config = config.SelectMany(List).ToLookup(static entry => entry.Kind);
    private readonly Dictionary<string, string[]> _alike = [];

    /// <summary>The entries of the sections that were read last.</summary>
    private readonly Dictionary<IMessage, Entry[]> _sections = [];

    private ILookup<string, Entry> _accounts = Array.Empty<Entry>().ToLookup(static entry => entry.Kind);

    /// <summary>Reads the names that the accounts contain now.</summary>
    public void Read(IEnumerable<IMessage> sections)
    {
        var known = _sections.ToDictionary();
        _sections.Clear();
        _alike.Clear();
        foreach (var section in sections)
            _sections[section] = known.GetValueOrDefault(section) ?? [.. List(section)];

        _accounts = _sections.Values.SelectMany(static entries => entries).ToLookup(static entry => entry.Kind);
    }

    /// <returns>The arguments, and from where they were taken.</returns>
    public (IMessage Arguments, Guess Guess) Draw(Request request)
    {
        var arguments = request.Arguments.Parser.ParseFrom(ByteString.Empty);
        var fields = request.Arguments.Fields.InDeclarationOrder();
        var models = request.Accepted.Count > 0 ? request.Accepted : request.Promising;
        var model = models.Count > 0 && random.Next(4) > 0 ? Choose(models) : null;

        // The accounts may contain no such messages any more.
        if (model == null || !(_accounts.Contains(model.Kind) || _config.Contains(model.Kind)))
            model = new Guess(ChooseKind(fields));

        var entry = ChooseEntry(model.Kind);
        var guess = new Guess(entry.Kind);
        foreach (var field in fields.Where(field => !field.IsMap && random.Next(10) > 0))
        {
            if (field.IsRepeated || field.FieldType == FieldType.Message)
            {
                Fill(arguments, field, 0);
                continue;
            }

            var source = random.Next(4) > 0 ? model.Sources.GetValueOrDefault(field.Name) : null;
            if (field.FieldType == FieldType.String)
                source = source is string known && entry.Names.Contains(known) ? known : ChooseName(entry, field);
            else
                source ??= random.Next(2) == 0 && entry.Numbers.Count > 0 ? Convert(field, Choose(entry.Numbers)) : Draw(field, 0);

            guess.Sources.Add(field.Name, source);
            field.Accessor.SetValue(arguments, field.FieldType == FieldType.String ? Choose<string>([.. entry.Names[(string)source]]) : source);
        }

        return (arguments, guess);
    }

    /// <summary>Returns all values in a message and in the messages inside it, with the names of their fields.</summary>
    public static IEnumerable<(string Name, object Value)> ListFields(IMessage message)
    {
        foreach (var field in message.Descriptor.Fields.InDeclarationOrder())
        {
            foreach (var (key, value) in ListValues(field.Accessor.GetValue(message)))
            {
                if (key.Length > 0)
                    yield return ($"{message.Descriptor.Name}.{field.Name}", key);

                if (value is not IMessage inner)
                {
                    yield return ($"{message.Descriptor.Name}.{field.Name}", value);
                    continue;
                }

                foreach (var found in ListFields(inner))
                    yield return found;
            }
        }
    }

    public static long ToNumber(object value) => value switch
    {
        ulong large => unchecked((long)large),
        long number => number,
        uint small => small,
        int small => small,
        _ => 0,
    };

    /// <summary>The values of a field, with their keys if it is a map.</summary>
    private static IEnumerable<(string Key, object Value)> ListValues(object? value) => value switch
    {
        null => [],
        string or ByteString => [("", value)],
        IDictionary map => map.Keys.Cast<object>().Select(key => ($"{key}", map[key]!)),
        IEnumerable list => list.Cast<object>().Select(static one => ("", one)),
        _ => [("", value)],
    };

    private static IEnumerable<Entry> List(IMessage message) => List(message, message.Descriptor.Name, "");

    private static IEnumerable<Entry> List(IMessage message, string kind, string key)
    {
        var names = ListFields(message).Select(static field => (field.Name, Text: field.Value as string ?? "")).Where(static field => field.Text.Length is > 0 and < LongestName);
        yield return new Entry(
            kind,
            names.Take(MostNames).Append((Name: "key", Text: key)).ToLookup(static field => field.Name, static field => field.Text),
            [.. ListFields(message).Take(MostNames).Where(static field => field.Value is int or uint or long or ulong).Select(static field => ToNumber(field.Value))]);
        foreach (var field in message.Descriptor.Fields.InDeclarationOrder())
        {
            foreach (var (name, value) in ListValues(field.Accessor.GetValue(message)))
            {
                if (value is not IMessage inner)
                    continue;

                foreach (var entry in List(inner, $"{message.Descriptor.Name}.{field.Name}", name))
                    yield return entry;
            }
        }
    }

    /// <summary>Whether an argument such as "productId" seems to mean a field such as "Product.id".</summary>
    private static bool AreAlike(string name, FieldDescriptor argument) => name.Replace(".", "").Contains(argument.Name, StringComparison.OrdinalIgnoreCase);

    private static object Convert(FieldDescriptor field, long number) => field.FieldType switch
    {
        FieldType.Bytes => ByteString.Empty,
        FieldType.Bool => number > 2,
        FieldType.Float => number == 0 ? float.NaN : number,
        FieldType.Double => number == 0 ? double.NaN : number,
        FieldType.UInt32 => unchecked((uint)number),
        FieldType.UInt64 => unchecked((ulong)number),
        FieldType.Int64 => number,
        FieldType.Enum => Enum.ToObject(field.EnumType.ClrType, unchecked((int)number)),
        _ => unchecked((int)number),
    };

    /// <summary>Chooses a kind of entries, often one with a name like that of an argument.</summary>
    private string ChooseKind(IList<FieldDescriptor> arguments)
    {
        if (arguments.Count > 0 && random.Next(2) == 0 && Choose(arguments.AsReadOnly()) is { FieldType: FieldType.String } wanted)
        {
            if (!_alike.TryGetValue(wanted.Name, out var kinds))
                _alike.Add(wanted.Name, kinds = [.. _accounts.Concat(_config).Where(entries => entries.First().Names.Any(names => AreAlike(names.Key, wanted))).Select(static entries => entries.Key).Distinct()]);

            if (kinds.Length > 0)
                return Choose(kinds);
        }

        return Choose<IGrouping<string, Entry>>([.. random.Next(4) > 0 ? _accounts : _config]).Key;
    }

    private Entry ChooseEntry(string kind) => Choose<Entry>([.. _accounts[kind], .. _config[kind]]);

    /// <summary>Chooses a field of an entry, often one with a similar name or an id.</summary>
    private string ChooseName(Entry entry, FieldDescriptor argument)
    {
        string[] names = [.. entry.Names.Select(static names => names.Key)];
        var likely = random.Next(3) switch
        {
            0 => Array.FindAll(names, name => AreAlike(name, argument)),
            1 => Array.FindAll(names, static name => name == "key" || name.EndsWith("id", StringComparison.OrdinalIgnoreCase)),
            _ => [],
        };
        return Choose(likely.Length > 0 ? likely : names);
    }

    private void Fill(IMessage message, FieldDescriptor field, int depth)
    {
        if (!field.IsRepeated)
            field.Accessor.SetValue(message, Draw(field, depth));
        else
            for (var count = random.Next(4); count > 0; count--)
                ((IList)field.Accessor.GetValue(message)).Add(Draw(field, depth));
    }

    private object Draw(FieldDescriptor field, int depth)
    {
        if (field.FieldType == FieldType.String)
            return random.Next(20) == 0 ? new string('x', LengthOfSpam) : Choose<string>([.. Choose<IGrouping<string, string>>([.. ChooseEntry(ChooseKind([])).Names])]);

        if (field.FieldType != FieldType.Message)
            return Convert(field, Choose(ExtremeNumbers));

        var message = field.MessageType.Parser.ParseFrom(ByteString.Empty);
        foreach (var inner in field.MessageType.Fields.InDeclarationOrder().Where(inner => !inner.IsMap && depth < MostDepth && random.Next(8) > 0))
            Fill(message, inner, depth + 1);

        return message;
    }

    private T Choose<T>(IReadOnlyList<T> all) => all[random.Next(all.Count)];

    /// <summary>The names and numbers in one message, such as a mission or the upgrades of an animal.</summary>
    /// <param name="Kind">The field that contains the message.</param>
    /// <param name="Names">The names by field, with the message's key in a map.</param>
    private sealed record Entry(string Kind, ILookup<string, string> Names, IReadOnlyList<long> Numbers);
}

/// <summary>A route with the type of its arguments.</summary>
internal sealed record Request(Route Route, MessageDescriptor Arguments)
{
    /// <summary>The guesses that the server has accepted.</summary>
    public List<Guess> Accepted { get; } = [];

    /// <summary>The guesses that named things which exist, though the server has refused them.</summary>
    public List<Guess> Promising { get; } = [];

    /// <summary>True if the request has ever changed what a player owns.</summary>
    public bool HasEffect { get; set; }
}

/// <summary>From where the arguments of a request were taken.</summary>
/// <param name="Kind">The field whose messages contain the names.</param>
internal sealed record Guess(string Kind)
{
    /// <summary>For each argument, the field with its name, or its number.</summary>
    public Dictionary<string, object> Sources { get; } = [];
}
