// The OpenGL binding has types of the same names.
global using Shader = Engine.Rendering.Shader;
global using Texture = Engine.Rendering.Texture;
