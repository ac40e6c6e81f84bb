using System.Numerics;

namespace Engine.Rendering;

/// <summary>The appearance of a surface: a shader with its values, its keywords and its position in the rendering order.</summary>
[Presentation]
public sealed class Material : PropertySet
{
    private readonly HashSet<string> _keywords = [];
    private readonly HashSet<string> _disabledPasses = [];
    private int? _renderQueue;
    private Shader _shader;
    private int _instanceVersion = -1;
    private (Vector4 Color, float Opacity) _instanceValues;

    public Material(string shader) : this(Shader.Find(shader))
    {
    }

    public Material(Shader shader) => (_shader, Name) = (shader, shader.Name);

    /// <summary>Makes an independent copy.</summary>
    public Material(Material source) : this(source.Shader) => CopyFrom(source);

    public Shader Shader
    {
        get => _shader;
        set
        {
            _shader = value;
            Version++;
        }
    }

    /// <summary>The material's position in the rendering order; the shader's own unless set.</summary>
    public int RenderQueue
    {
        get => _renderQueue ?? Shader.RenderQueue;
        set => _renderQueue = value;
    }

    public bool IsTransparent => RenderQueue > Rendering.RenderQueue.LastOpaque;

    public Color Color
    {
        get => GetColor(ShaderProperty.Color);
        set => SetColor(ShaderProperty.Color, value);
    }

    public Texture? MainTexture
    {
        get => GetTexture(ShaderProperty.MainTexture);
        set => SetTexture(ShaderProperty.MainTexture, value);
    }

    public IReadOnlySet<string> Keywords => _keywords;

    public bool IsKeywordEnabled(string keyword) => _keywords.Contains(keyword);
    public void EnableKeyword(string keyword) => SetKeyword(keyword, true);

    public void SetKeyword(string keyword, bool enabled)
    {
        if (enabled ? _keywords.Add(keyword) : _keywords.Remove(keyword))
            Version++;
    }

    /// <summary>Enables or disables a pass by its name or its light mode.</summary>
    public void SetShaderPassEnabled(string pass, bool enabled)
    {
        if (enabled ? _disabledPasses.Remove(pass) : _disabledPasses.Add(pass))
            Version++;
    }

    /// <summary>Colour and opacity, which renderers can override without a batch of their own.</summary>
    public (Vector4 Color, float Opacity) InstanceValues
    {
        get
        {
            if (_instanceVersion != Version)
            {
                _instanceVersion = Version;
                _instanceValues = (
                    HasProperty(ShaderProperty.Color) ? GetVector(ShaderProperty.Color) : Vector4.One,
                    HasProperty(ShaderProperty.Opacity) ? GetFloat(ShaderProperty.Opacity) : 1);
            }

            return _instanceValues;
        }
    }

    public bool Draws(ShaderPass pass) =>
        _disabledPasses.Count == 0 || !(_disabledPasses.Contains(pass.Name) || _disabledPasses.Contains(pass.LightMode));

    public override Vector4 GetVector(int id) =>
        TryGetVector(id, out var value) ? value : Shader.Defaults.GetValueOrDefault(id);

    public override bool HasProperty(int id) => Shader.Defaults.ContainsKey(id) || base.HasProperty(id);

    /// <summary>Takes over the shader and all values of another material.</summary>
    public void CopyFrom(Material source)
    {
        (Name, _shader, _renderQueue) = (source.Name, source._shader, source._renderQueue);
        _keywords.Clear();
        _keywords.UnionWith(source._keywords);
        _disabledPasses.Clear();
        _disabledPasses.UnionWith(source._disabledPasses);
        CopyPropertiesFrom(source);
    }
}
