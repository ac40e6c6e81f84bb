// The OpenGL binding has types with the same names.
global using Shader = Engine.Rendering.Shader;
global using Texture = Engine.Rendering.Texture;
