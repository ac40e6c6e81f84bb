using System.Text;

namespace Engine.Rendering;

/// <summary>Loads shaders that come with content.</summary>
[ContentLoader(".glsl")]
internal sealed class ShaderLoader : IFileLoader
{
    public EngineObject Load(byte[] content, ContentReader reader) => ShaderReader.Read("", Encoding.UTF8.GetString(content));
}
