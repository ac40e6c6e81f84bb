/*
 * Collects the names that a bundle's assets refer to and reports those that neither the bundle nor
 * the program's own content defines. Check gathers the existing names per Kind, then takes each
 * asset apart with PartsOf and passes the parts to FindNames, which reads marked properties and
 * fields by reflection and descends into nested records. Results are produced lazily, while the
 * caller enumerates them.
 */
using System.Collections;
using System.Reflection;
using Engine.Ui;
using Game.Platform.Sound;
using Game.Platform.Texts;

namespace Game.Platform.Assets;

/// <summary>Content check: finds references to texts, sound events and assets that do not exist.</summary>
[ContentLoader("names")]
internal sealed partial class NameCheck : IContentCheck
{
    private const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly Kind
        Text = new("text", TextFile.FindKeys),
        Sound = new("event of sounds", FindEvents),
        Asset = new("asset", static bundle => bundle.AssetNames);

    [Dependency] private static partial AssetDatabase Assets { get; }

    public IEnumerable<ContentProblem> Check(Bundle bundle)
    {
        // The three static Kind instances serve as keys here and in every Name, so a name is
        // looked up only among names of its own kind.
        var own = new[] { Text, Sound, Asset }.ToDictionary(static kind => kind, kind => kind.Find(bundle).ToHashSet());

        // Published content may also refer to the program's own texts, sounds and assets, which are loaded only if needed.
        var older = own.Keys.ToDictionary(static kind => kind, kind => new Lazy<HashSet<string>>(() => bundle == Assets.Main ? [] : [.. kind.Find(Assets.Main)]));

        // With a broken file, missing names may only be a consequence: that file may define them.
        string[] assets = [.. bundle.AssetNames.Distinct()];
        // One asset that fails to load is enough to mark all problems of this bundle as possible
        // consequences.
        var isWhole = Array.TrueForAll(assets, asset => bundle.Load<EngineObject>(asset).Exists());
        foreach (var asset in assets)
        {
            // A name that an asset inherits from another template is reported only for that template.
            var missing = PartsOf(bundle, asset).SelectMany(FindNames).Where(name => !own[name.Kind].Contains(name.Written + name.Ending) && !older[name.Kind].Value.Contains(name.Written + name.Ending)).DistinctBy(static name => name.Written);
            // Each written name is reported once per asset, even if several of its endings are
            // missing; the message shows the first of them.
            foreach (var name in missing)
            {
                var known = own[name.Kind].Union(older[name.Kind].Value);
                if (bundle.Blame(asset, name.Written, $"There is no {name.Kind.Description} \"{name.Written}{name.Ending}\"{ContentProblem.Hint(name.Written, known)}") is { } problem)
                    yield return problem with { IsConsequence = !isWhole };
            }
        }
    }

    private static IEnumerable<string> FindEvents(Bundle bundle) =>
        bundle.AssetNames.Distinct().Select(bundle.Load<AudioBank>).Where(static bank => bank.Exists()).SelectMany(static bank => bank!.Cues).Select(static cue => cue.Name);

    private static IEnumerable<object> PartsOf(Bundle bundle, string asset)
    {
        // Inactive components are included, since their names have to exist too. An asset that is
        // neither a template nor a DataAsset has no parts.
        if (bundle.Load<SceneObject>(asset) is { } template)
            return template.GetComponentsInChildren<Component>(includeInactive: true);

        return bundle.Load<DataAsset>(asset) is { } data ? [data] : [];
    }

    /// <summary>The names of texts, sounds and assets in an asset or component, and in its records.</summary>
    private static IEnumerable<Name> FindNames(object owner)
    {
        // The type is written in full because Text alone means the Kind in this class.
        if (owner is Engine.Ui.Text { Key.Length: > 0 } text)
            yield return new Name(text.Key, "", Text);

        // Reflection on a derived type omits the private members of its base classes, so each
        // level is read separately, up to the first type from outside the game.
        for (var type = owner.GetType(); type != null && IsOfGame(type); type = type.BaseType)
        {
            foreach (var property in type.GetProperties(Own))
            {
                if (property.IsDefined(typeof(AssetNameAttribute)))
                {
                    // A marked property holds one string or a sequence of strings. It must not be
                    // null; empty names are skipped.
                    foreach (var name in property.GetValue(owner) is string one ? [one] : (IEnumerable<string>)property.GetValue(owner)!)
                    {
                        if (name.Length > 0)
                            yield return new Name(name, "", Asset);
                    }
                }

                if (property.GetCustomAttribute<TextKeyAttribute>() is not { } mark || property.GetValue(owner) is not string { Length: > 0 } key)
                    continue;

                // The bare key must exist as well as each variant: "Lives" with the ending "One"
                // requires both "Lives" and "LivesOne".
                foreach (var ending in mark.Endings.Prepend(""))
                    yield return new Name(key, ending, Text);
            }

            // These include the hidden backing fields of auto-properties, so sounds and records
            // kept in such properties are found here.
            foreach (var field in type.GetFields(Own))
            {
                var value = field.GetValue(owner);
                // Dictionaries contribute their values but not their keys, other sequences their
                // elements, and a single value itself. A string falls apart into characters, which
                // are ignored below.
                foreach (var part in (value as IDictionary)?.Values ?? value as IEnumerable ?? new[] { value })
                {
                    if (part is SoundEvent sound)
                    {
                        if (sound.IsValid)
                            yield return new Name(sound.Name!, "", Sound);
                    }
                    else if (part is not (null or EngineObject or Delegate) && part.GetType() is { IsClass: true } record && IsOfGame(record))
                    {
                        /// <summary>
                        /// Referenced engine objects are not entered, so the search stays within
                        /// this asset's own records. These must not form a cycle, since visited
                        /// ones are not remembered.
                        /// </summary>
                        foreach (var name in FindNames(part))
                            yield return name;
                    }
                }
            }
        }
    }

    /// <summary>
    /// The dot matters: "Game.Platform" matches, "GameTools" does not.
    /// </summary>
    private static bool IsOfGame(Type type) => type.Assembly.GetName().Name!.StartsWith("Game.", StringComparison.Ordinal);

    /// <summary>
    /// Written is the name as it stands in the content; lookups use Written and Ending joined.
    /// </summary>
    private readonly record struct Name(string Written, string Ending, Kind Kind);

    /// <param name="Find">Returns all existing names of a bundle.</param>
    private sealed record Kind(string Description, Func<Bundle, IEnumerable<string>> Find);
}
