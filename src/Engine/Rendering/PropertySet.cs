/*
 * Stores shader values in two dictionaries keyed by property id, one for vectors and one for
 * textures. Floats, integers and colours are packed into vectors, so their setters end in
 * SetVector and their getters start from GetVector. Overloads with a name first turn it into an id
 * through ShaderProperty. Version lets a reader notice changes without comparing the contents, so
 * code that writes to the dictionaries directly must also see that it rises.
 */
using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Engine.Rendering;

/// <summary>Shader values by name: of a material, of one renderer, or of the whole program.</summary>
public abstract class PropertySet : DataAsset
{
    private readonly Dictionary<int, Vector4> _vectors = [];
    private readonly Dictionary<int, Texture> _textures = [];

    /// <summary>Increases with every change.</summary>
    public int Version { get; private protected set; }

    public bool IsEmpty => _vectors.Count + _textures.Count == 0;

    public void SetFloat(int id, float value) => SetVector(id, new Vector4(value, 0, 0, 0));
    public void SetFloat(string name, float value) => SetFloat(ShaderProperty.ToId(name), value);
    /// <summary>
    /// The number is kept as a float, so integers beyond 16,777,216 in size may be rounded.
    /// </summary>
    public void SetInt(int id, int value) => SetFloat(id, value);
    public void SetColor(int id, Color value) => SetVector(id, new Vector4(value.R, value.G, value.B, value.A));
    public void SetColor(string name, Color value) => SetColor(ShaderProperty.ToId(name), value);
    public void SetVector(string name, Vector4 value) => SetVector(ShaderProperty.ToId(name), value);

    public void SetVector(int id, Vector4 value)
    {
        // Setting an equal value leaves Version alone, so repeating the same value in each frame
        // does not count as a change.
        if (_vectors.TryGetValue(id, out var old) && old == value)
            return;

        _vectors[id] = value;
        Version++;
    }

    public void SetTexture(string name, Texture? texture) => SetTexture(ShaderProperty.ToId(name), texture);

    public void SetTexture(int id, Texture? texture)
    {
        // A null texture, or one that no longer exists, removes the entry; Version rises even if
        // there was none.
        if (texture.Exists())
            _textures[id] = texture;
        else
            _textures.Remove(id);

        Version++;
    }

    public bool TryGetVector(int id, out Vector4 value) => _vectors.TryGetValue(id, out value);

    /// <summary>
    /// A stored texture may have ceased to exist since it was set, so finding the key is not
    /// enough.
    /// </summary>
    public bool TryGetTexture(int id, [NotNullWhen(true)] out Texture? texture) =>
        _textures.TryGetValue(id, out texture) && texture.Exists();

    /// <summary>The value set here or, if none is set, the shader's default.</summary>
    public virtual Vector4 GetVector(int id) => _vectors.GetValueOrDefault(id);

    /// <summary>
    /// This and the typed getters go through the virtual overload, so an override that supplies
    /// defaults reaches them too; TryGetVector sees only values set here.
    /// </summary>
    public Vector4 GetVector(string name) => GetVector(ShaderProperty.ToId(name));
    public float GetFloat(int id) => GetVector(id).X;
    public float GetFloat(string name) => GetVector(name).X;
    public int GetInt(int id) => (int)GetVector(id).X;

    public Color GetColor(int id)
    {
        var value = GetVector(id);
        return new Color(value.X, value.Y, value.Z, value.W);
    }

    public Color GetColor(string name) => GetColor(ShaderProperty.ToId(name));
    public Texture? GetTexture(int id) => TryGetTexture(id, out var texture) ? texture : null;
    public Texture? GetTexture(string name) => GetTexture(ShaderProperty.ToId(name));

    public virtual bool HasProperty(int id) => _vectors.ContainsKey(id) || _textures.ContainsKey(id);

    public bool HasProperty(string name) => HasProperty(ShaderProperty.ToId(name));

    public void Clear()
    {
        _vectors.Clear();
        _textures.Clear();
        Version++;
    }

    /// <summary>Replaces all values by those of another set.</summary>
    public void CopyPropertiesFrom(PropertySet other)
    {
        // Clear also raises Version, which covers the direct writes below: the whole copy counts
        // as one change.
        Clear();
        foreach (var (id, value) in other._vectors)
            _vectors[id] = value;
        foreach (var (id, value) in other._textures)
            _textures[id] = value;
    }

    /// <summary>Whether the set holds only colour and opacity, which each instance of a batch can have of its own.</summary>
    internal bool FitsInstance
    {
        get
        {
            if (_textures.Count > 0)
                return false;

            // Counts how many of the two allowed keys are present and compares that with the
            // total. Colour and opacity give 2 of 2, which fits; colour and another value give 1
            // of 2, which does not. An empty set fits with 0 of 0.
            var known = (_vectors.ContainsKey(ShaderProperty.Color) ? 1 : 0) + (_vectors.ContainsKey(ShaderProperty.Opacity) ? 1 : 0);
            return known == _vectors.Count;
        }
    }
}
