using System.Numerics;
using Silk.NET.OpenGL;

namespace Engine.Desktop;

/// <summary>A value that a compiled shader reads; textures have a texture unit, all others -1.</summary>
internal readonly record struct GlUniform(int Id, int Location, UniformType Type, int Unit, Vector4 Default);
