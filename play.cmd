@echo off
rem Builds the game if it has changed, and runs it.
setlocal
set DOTNET_CLI_TELEMETRY_OPTOUT=1
set DOTNET_NOLOGO=1
set "game=%~dp0src\Thicket\bin\Release\net10.0\Thicket"

rem Without a fitting SDK, dotnet ends with a negative number, which "if errorlevel" takes for success.
dotnet --version >nul 2>nul
if not "%errorlevel%"=="0" (
    echo Thicket needs the .NET SDK 10: https://dotnet.microsoft.com/download
    goto failed
)

rem Nobody can replace a program that runs. Whoever starts it again gets the same.
if not exist "%game%.dll" (
    echo Building the game, which takes a minute or two the first time.
    goto build
)
2>nul (>>"%game%.dll" echo off) || goto run

:build
dotnet build "%~dp0src\Thicket" -c Release -v quiet
if not "%errorlevel%"=="0" goto failed

:run
"%game%.exe" %*
if "%errorlevel%"=="0" exit /b

rem After a double click, the window would close before anybody has read what is wrong.
:failed
pause
exit /b 1
