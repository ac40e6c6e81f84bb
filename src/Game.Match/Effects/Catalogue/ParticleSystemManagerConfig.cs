/*
 * Finds an effect's template in two steps: the dictionary turns the effect type into a path, and
 * the path's bare file name is the key for loading and caching the asset. Has tells beforehand
 * whether GetTemplate would throw for want of an entry.
 */
using System.Diagnostics.CodeAnalysis;
using Game.Platform.Assets;

namespace Game.Match.Effects;

/// <summary>Maps each named effect to its template.</summary>
public sealed partial class ParticleSystemManagerConfig : DataAsset
{
    [Dependency] private partial ContentAssets ContentAssets { get; }

    [Field] private Dictionary<ParticleSystemManager.Type, ParticleSystemAssetPath> _dictionary = [];

    public bool Has(ParticleSystemManager.Type type) => _dictionary.ContainsKey(type);

    /// <exception cref="KeyNotFoundException">The effect has no template.</exception>
    public SceneObject? GetTemplate(ParticleSystemManager.Type type) =>
        ContentAssets.LoadAsset<SceneObject>(_dictionary[type].AssetName, cacheAsset: true);

    /// <summary>Path of a template. Only the file's name identifies the asset.</summary>
    public readonly record struct ParticleSystemAssetPath(string Value) : IParsable<ParticleSystemAssetPath>
    {
        /// <summary>
        /// Drops folders and extension, so "Effects/Hit.asset" becomes "Hit", and two paths that
        /// differ only in these load the same asset.
        /// </summary>
        public string AssetName => Path.GetFileNameWithoutExtension(Value);

        public static ParticleSystemAssetPath Parse(string text, IFormatProvider? provider) => new(text);

        public static bool TryParse([NotNullWhen(true)] string? text, IFormatProvider? provider, out ParticleSystemAssetPath result)
        {
            // For null or empty text the result still holds an empty path, never null.
            result = new ParticleSystemAssetPath(text ?? "");
            return !string.IsNullOrEmpty(text);
        }
    }
}
