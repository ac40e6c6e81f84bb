/*
 * Turns a marked record type into a list of keys and property readers, so that reflection over its
 * members happens in the constructor and later calls of Read only fetch values. A property whose
 * type is itself marked gets a nested shape, built recursively, and both Keys and Read descend
 * into it. Nested parameters land in the same flat dictionary without a prefix, so keys must be
 * unique across the whole tree.
 */
using System.Collections;
using System.Reflection;

namespace Game.Platform.Reporting;

/// <summary>The parameters of a type of record, determined once by reflection.</summary>
internal sealed class AnalyticsShape
{
    private readonly Parameter[] _parameters;

    public AnalyticsShape(Type type)
    {
        // Finds either attribute, since the event attribute derives from the one for shared
        // parameters.
        var marker = type.GetCustomAttribute<AnalyticsParametersAttribute>()
            ?? throw new ArgumentException($"{type} is no analytics event: it lacks [AnalyticsEvent].", nameof(type));
        Event = marker as AnalyticsEventAttribute;
        // Reflection promises no order of properties, so they are sorted explicitly: base types
        // first, then by metadata token within a type.
        _parameters =
        [
            .. type.GetProperties(BindingFlags.Public | BindingFlags.Instance)
                .OrderBy(static property => Depth(property.DeclaringType))
                .ThenBy(static property => property.MetadataToken)
                .Select(property => new Parameter(KeyOf(property, marker), property, GroupOf(property.PropertyType))),
        ];
    }

    /// <summary>The event's attribute; none for shared parameters, which are no event.</summary>
    public AnalyticsEventAttribute? Event { get; }

    /// <inheritdoc cref="AnalyticsEventAttribute.FindParameters"/>
    public IEnumerable<string> Keys => _parameters.SelectMany(static parameter => parameter switch
    {
        { Group: { } group } => group.Keys,
        { Property.PropertyType: var type } when type.IsAssignableTo(typeof(IDictionary)) => [parameter.Key + "*"],
        _ => [parameter.Key],
    });

    /// <exception cref="ArgumentException">Two parameters have the same key.</exception>
    public void Read(object record, OrderedDictionary<string, object> parameters)
    {
        foreach (var (key, property, group) in _parameters)
        {
            // Skips null before the group is read, so an absent nested record adds none of its
            // parameters.
            if (property.GetValue(record) is not { } value)
                continue;

            if (group != null)
                group.Read(value, parameters);
            else if (value is IDictionary entries)
                AddEach(key, entries, parameters);
            else
                parameters.Add(key, value);
        }
    }

    private static void AddEach(string key, IDictionary entries, OrderedDictionary<string, object> parameters)
    {
        // An entry "boss" of a property with the key "kills" becomes "killsboss", which Keys
        // announces as "kills*".
        foreach (DictionaryEntry entry in entries)
        {
            if (entry.Value is { } value)
                parameters.Add(key + entry.Key, value);
        }
    }

    private static AnalyticsShape? GroupOf(Type type)
    {
        // Unwraps a nullable struct, because the attribute sits on the struct itself.
        var record = Nullable.GetUnderlyingType(type) ?? type;
        return record.IsDefined(typeof(AnalyticsParametersAttribute)) ? new AnalyticsShape(record) : null;
    }

    /// <summary>
    /// An explicit key wins over both naming styles; otherwise MatchId becomes "matchId".
    /// </summary>
    private static string KeyOf(PropertyInfo property, AnalyticsParametersAttribute marker) =>
        property.GetCustomAttribute<AnalyticsKeyAttribute>()?.Key
        ?? (marker.HasCapitalKeys ? property.Name : char.ToLowerInvariant(property.Name[0]) + property.Name[1..]);

    /// <summary>Sorts inherited properties before the record's own ones.</summary>
    private static int Depth(Type? type) => type == null ? 0 : 1 + Depth(type.BaseType);

    private readonly record struct Parameter(string Key, PropertyInfo Property, AnalyticsShape? Group);
}
