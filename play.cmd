@echo off
rem Builds the game if it has changed, and runs it.
setlocal
set DOTNET_CLI_TELEMETRY_OPTOUT=1
set DOTNET_NOLOGO=1
set "game=%~dp0src\Thicket\bin\Release\net10.0\Thicket"

dotnet --version >nul 2>nul
if errorlevel 1 (
    echo Thicket needs the .NET SDK 10: https://dotnet.microsoft.com/download
    goto failed
)

rem Nobody can replace a program that runs. Whoever starts it again gets the same.
if not exist "%game%.dll" goto build
2>nul (>>"%game%.dll" echo off) || goto run

:build
dotnet build "%~dp0src\Thicket" -c Release -v quiet
if errorlevel 1 goto failed

:run
"%game%.exe" %*
if "%errorlevel%"=="0" exit /b

rem After a double click, the window would close before anybody has read what is wrong.
:failed
pause
exit /b 1
